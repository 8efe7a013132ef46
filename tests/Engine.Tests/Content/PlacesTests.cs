/*
 * Checks how places written in content become positions, box shapes and sorting layers. A
 * picture's coordinates start at its top left with y pointing down, and 100 of them make one unit,
 * while the object's own origin is at the bottom centre of its picture. The tests build templates
 * or a scene from JSON and compare the results with numbers worked out from the two drawings that
 * the constructor writes.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;

namespace Engine.Tests.Content;

public sealed class PlacesTests : IDisposable
{
    private readonly ContentFiles files = new();

    /// <summary>
    /// The drawings must exist before a template names them. The table measures 4 by 2 units and
    /// the cup 0.6 by 0.4.
    /// </summary>
    public PlacesTests() => files.WithPicture("room/table", 400, 200).WithPicture("room/cup", 60, 40);

    public void Dispose() => files.Dispose();

    [Fact]
    public void Spots_and_areas_are_measured_in_picture_coordinates()
    {
        var table = files.Build("""
            {
              "fixed": { "Box": {}, "#Main": { "Sprite": {} } },
              "Thing": {
                "extends": "fixed", "picture": "room/table",
                "#Top": { "Box": { "area": [100, 0, 300, 50] } },
                "#Cup": { "spot": [300, 40], "picture": "room/cup", "Box": {} }
              }
            }
            """);

        Assert.Empty(files.Errors);
        Assert.Equal("room/table", table.Child("Main")!.Get<Sprite>()!.Picture!.Key);
        // The empty Box takes the whole picture of 4 by 2 units, so its centre is 1 above the
        // origin.
        Assert.Equal((new Vector2(4, 2), new Vector2(0, 1)), GetShape(table));
        // The area spans x 100 to 300 and y 0 to 50, so it is 2 wide and 0.5 high. Its centre
        // (200, 25) lies in the middle of the picture and (200 - 25) / 100 = 1.75 above the
        // bottom.
        Assert.Equal((new Vector2(2, 0.5f), new Vector2(0, 1.75f)), GetShape(table.Child("Top")!));
        // The spot (300, 40) becomes x = (300 - 200) / 100 = 1 and y = (200 - 40) / 100 = 1.6.
        Assert.Equal(new Vector3(1, 1.6f, 0), table.Child("Cup")!.Position);
        Assert.Equal(0.6f, GetShape(table.Child("Cup")!).Item1.X, 4);
    }

    [Fact]
    public void A_child_picture_uses_the_layer_of_its_parent_unless_another_is_named()
    {
        SortingLayers.Set("Behind", "Before");
        var crate = files.Build("""
            {
              "Thing": {
                "picture": "room/table", "Sprite": { "layer": "Before" },
                "#Front": { "picture": "room/table" }, "#Back": { "picture": "room/table", "Sprite": { "layer": "Behind" } }
              }
            }
            """);

        // The list starts with the crate itself, followed by #Front, which inherits "Before", and
        // #Back, which names its own layer.
        Assert.Equal(["Before", "Before", "Behind"], crate.AllBelow<Sprite>(inactiveToo: true).Select(sprite => sprite.Layer));
    }

    [Fact]
    public void Areas_are_measured_on_the_open_door_if_furniture_has_no_own_picture()
    {
        files.With("scenes/Home.json", """
            {
              "#Wall": { "picture": "room/table" },
              "#Cupboard": { "extends": "Thing" },
              "#Zone": { "Box": { "area": [0, 0, 600, 200] } },
              "#Gate": { "Box": { "area": [100, 50, 500, 200] } }
            }
            """);
        files.Build("""
            {
              "Thing": {
                "Body": {},
                "#Open": { "picture": "room/table" },
                "#Shelf": { "Box": { "area": [100, 0, 300, 50] } },
                "#Inside": { "#Drawer": { "Box": { "area": [100, 0, 300, 50] } } }
              }
            }
            """);

        var scene = Assets.Library.BuildScene("Home");

        // The cupboard has no picture, so its shelf is measured on the one of #Open, with the same
        // numbers as #Top on the table. The drawer shows that this also works one level deeper.
        Assert.Equal((new Vector2(2, 0.5f), new Vector2(0, 1.75f)), GetShape(scene.Child("Cupboard/Shelf")!));
        Assert.Equal((new Vector2(2, 0.5f), new Vector2(0, 1.75f)), GetShape(scene.Child("Cupboard/Inside/Drawer")!));
        Assert.Equal((new Vector2(6, 2), new Vector2(0, 1)), GetShape(scene.Child("Zone")!));
        // The gate is (500 - 100) / 100 = 4 wide and (200 - 50) / 100 = 1.5 high. As with the
        // zone, the offset is half the height, so the bottom of the box is at the object's
        // position.
        Assert.Equal((new Vector2(4, 1.5f), new Vector2(0, 0.75f)), GetShape(scene.Child("Gate")!));
    }

    [Fact]
    public void A_box_without_an_offset_has_its_bottom_at_the_position_of_its_object()
    {
        var thing = files.Build("""{ "Thing": { "Box": { "size": [1, 3] }, "#Head": { "Box": { "size": [1, 1], "offset": [0, 0] } } } }""");

        // Half of the height 3 is filled in as the offset. The head's explicit [0, 0] must not be
        // mistaken for a missing offset.
        Assert.Equal(new Vector2(0, 1.5f), thing.Get<Box>()!.Offset);
        Assert.Equal(Vector2.Zero, thing.Child("Head")!.Get<Box>()!.Offset);
    }

    [Fact]
    public void A_missing_picture_is_reported_and_replaced_by_a_placeholder()
    {
        var thing = files.Build("""{ "Thing": { "picture": "room/moon", "Box": {} } }""");

        Assert.Equal("templates/test.json:1: There is no Picture \"room/moon\"", Assert.Single(files.Errors));
        Assert.True(thing.Get<Sprite>()!.LocalBounds.Size.X > 0);
    }

    [Fact]
    public void Interface_objects_are_anchored_to_their_parents()
    {
        var panel = files.Build("""
            {
              "Thing": {
                "size": [400, 300], "Image": {},
                "#Close": { "anchor": "top right", "at": [-10, -10], "size": [50, 50], "Image": {} }
              }
            }
            """);

        // Adding the button's local position to its area's corner gives that corner as seen from
        // the panel. The panel's own top right corner is at (200, 150), and "at" moves the button
        // 10 inwards on both axes.
        Assert.Equal(
            new Vector2(190, 140),
            panel.Child("Close")!.Frame!.Area.Max + new Vector2(
                panel.Child("Close")!.LocalPosition.X, panel.Child("Close")!.LocalPosition.Y));
    }

    private static (Vector2 Size, Vector2 Offset) GetShape(SceneObject thing) => (thing.Get<Box>()!.Size, thing.Get<Box>()!.Offset);
}
