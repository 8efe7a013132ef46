using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using static Engine.Tests.Drawing.DrawingFixture;

namespace Engine.Tests.Drawing;

public sealed class OrderTests : IDisposable
{
    private readonly DrawingFixture fixture = new();

    public OrderTests() => SortingLayers.Set("Back", "Middle", "Held");

    [Theory]
    [InlineData("Back", 9, -5, "Held", 0, 5, "second")] // the layer comes before everything else
    [InlineData("Held", 0, 5, "Back", 9, -5, "first")]
    [InlineData("", 9, -5, "Back", 0, 5, "second")] // no layer is behind all layers
    [InlineData("Back", 1, 5, "Back", 0, -5, "first")] // then the order
    [InlineData("Back", -1, 0, "Back", 0, 0, "second")]
    [InlineData("Back", 0, -0.001f, "Back", 0, 0, "first")] // then the depth; smaller is nearer
    [InlineData("Back", 0, 9.99999f, "Back", 0, 10, "first")]
    [InlineData("Back", 0, 0, "Back", 0, 0, "second")] // then the order in the tree
    public void Sprites_are_sorted_by_layer_then_order_then_depth_then_tree(
        string layer, int order, float z, string layer2, int order2, float z2, string above)
    {
        AddSquare(Red, 0, 0, z, layer, order);
        AddSquare(Green, 0, 0, z2, layer2, order2);

        fixture.Draw();

        AssertColor(above == "first" ? Red : Green, fixture.ColorAt(0, 0));
    }

    [Fact]
    public void Changing_the_depth_or_visibility_of_a_sprite_updates_the_drawing()
    {
        var red = AddSquare(Red);
        var green = AddSquare(Green);
        fixture.Draw();
        red.Object.Position = new Vector3(0, 0, -1);
        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0, 0));

        red.Object.Position = default;
        fixture.Draw();
        AssertColor(Green, fixture.ColorAt(0, 0));

        green.Object.Active = false;
        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0, 0));
    }

    [Fact]
    public void Other_sprites_are_never_drawn_between_the_parts_of_a_sorting_group()
    {
        var doll = new SceneObject("Doll").Add<SortingGroup>();
        AddSquare(Red, on: doll.Object, layer: "Held", order: 5);
        var hat = new SceneObject("Hat", doll.Object).Add<SortingGroup>();
        AddSquare(Blue, on: hat.Object, layer: "Back");
        var toy = AddSquare(Green, layer: "Back", width: 100);

        fixture.Draw();
        AssertColor(Green, fixture.ColorAt(0, 0)); // the doll is on no layer, whatever layers its parts have
        AssertColor(Red, fixture.ColorAt(0, 0.8f)); // its parts' layers only count among themselves

        doll.Layer = "Held";
        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0, 0));

        doll.Enabled = false; // now each part is sorted by itself, and the hat's group is on no layer
        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0, 0));
        toy.Layer = "Held";
        toy.Order = 6;
        fixture.Draw();
        AssertColor(Green, fixture.ColorAt(0, 0));
    }

    [Fact]
    public void A_canvas_draws_its_nodes_in_tree_order_between_the_layers_of_the_world()
    {
        var canvas = new SceneObject("Canvas").Add<Canvas>(canvas => canvas.Layer = "Middle");
        var below = AddPanel(Blue, canvas.Object, 400);
        below.Object.LocalPosition += new Vector3(0, 0, -20); // depth has no effect on a canvas
        AddPanel(Red, canvas.Object, 200);
        AddSquare(Green, 3, layer: "Back", width: 400);
        var held = AddSquare(Green, -3, layer: "Held", width: 400);

        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(0, 0));
        AssertColor(Blue, fixture.ColorAt(1.5f, 1.5f)); // in front of a sprite on a layer behind the canvas
        AssertColor(Green, fixture.ColorAt(-1.5f, 1.5f)); // behind a sprite on a layer in front of the canvas

        // A toy shown on the canvas is sorted by its own layer.
        held.Object.SetParent(below.Object);
        held.Layer = "Back";
        fixture.Draw();
        AssertColor(Blue, fixture.ColorAt(-1.5f, 1.5f));
        held.Layer = "Held";
        fixture.Draw();
        AssertColor(Green, fixture.ColorAt(-1.5f, 1.5f));

        canvas.Enabled = false;
        fixture.Draw();
        AssertColor(Background, fixture.ColorAt(-1.5f, 1.5f));
        AssertColor(Background, fixture.ColorAt(0, 0));
    }

    public void Dispose() => fixture.Dispose();

    private static Image AddPanel(Color color, SceneObject on, float size)
    {
        var node = new SceneObject("Panel", on);
        Frame.Of(node).Place("middle", default, new Vector2(size));
        return node.Add<Image>(image => image.Picture = MakePicture(color));
    }
}
