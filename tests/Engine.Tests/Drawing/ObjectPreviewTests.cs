/*
 * Checks that ObjectPreview.Make shows a copy of an object on a canvas, fitted to the given size,
 * without its colliders and behaviour. The tests place previews on frames where 108 interface
 * units are one world unit, so the expected colours can be read at world positions.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using static Engine.Tests.Drawing.DrawingFixture;

namespace Engine.Tests.Drawing;

public sealed class ObjectPreviewTests : IDisposable
{
    private readonly DrawingFixture fixture = new();

    [Fact]
    public void A_preview_is_scaled_and_clipped_to_its_list_entry_and_has_no_behaviour()
    {
        SortingLayers.Set("Back", "Held");
        // Far outside the view, so that what the test sees can only be the preview.
        var toy = new SceneObject("Toy") { Position = new Vector3(50, 0, 0), LocalScale = new Vector3(3) };
        toy.Add<Box>();
        toy.Add<CreationCounter>(counter => counter.Collider = toy.Get<Box>());
        toy.Add<SortingGroup>(group => group.Layer = "Held");
        // Three times enlarged, the squares are 6 units wide and cover 45.5 to 51.5 and 48.5 to
        // 54.5, with blue on top where they overlap.
        AddSquare(Red, 50 - 1.5f, layer: "Back", on: toy);
        AddSquare(Blue, 50 + 1.5f, layer: "Held", on: toy).Object.Add<Box>();
        // Forgets the toy's own counter, so that only a copied one could raise the number.
        CreationCounter.Created = 0;

        // A list as high as the view, whose only entry is scrolled half out of it at the top.
        var list = new SceneObject("List", new SceneObject("Canvas").Add<Canvas>().Object);
        Frame.Of(list).Place("middle", default, new Vector2(1080));
        var entry = new SceneObject("Entry", list);
        Frame.Of(entry).Place("middle", default, new Vector2(1080));
        list.Add<ScrollView>(view => view.Content = entry);
        var preview = ObjectPreview.Make(toy, entry, new Vector2(1080));
        // 540 interface units are 5 world units, so the entry's middle moves to the upper edge of
        // the view.
        Frame.Of(entry).Position = new Vector2(0, 540);

        fixture.Draw();
        AssertColor(Red, fixture.ColorAt(-2, 4.5f));
        AssertColor(Blue, fixture.ColorAt(2, 4.5f));
        Assert.Null(preview.FindBelow<Collider>());
        Assert.Equal(0, CreationCounter.Created);

        // 900 units are 8.33 world units, so the list now ends at 4.17, below the tested point.
        Frame.Of(list).Size = new Vector2(1080, 900);
        fixture.Draw();
        AssertColor(Background, fixture.ColorAt(-2, 4.5f)); // clipped where the list ends
        Assert.Empty(fixture.Game.Problems);
    }

    [Fact]
    public void Transparent_edges_and_masked_parts_do_not_shrink_a_preview()
    {
        // Only the right quarter of the door is painted, from x = 1 to 2 in the world.
        using var art = new ArtFolder(("door", ArtFolder.MakeSvg(400, 100, """<rect x="300" width="100" height="100" fill="#F00"/>""")));
        var cupboard = new SceneObject("Cupboard").Add<Sprite>(sprite => sprite.Picture = art.Picture("door")).Object;
        // The blue square is 16 units wide, but the mask leaves only 0.2 of it visible.
        AddSquare(Blue, 1.5f, 0.5f, on: cupboard, width: 1600).Masks = MaskInteraction.Inside;
        new SceneObject("Window", cupboard) { Position = new Vector3(1.5f, 0.5f, 0) }.Add<Mask>(window => window.Size = new Vector2(0.2f));

        var place = new SceneObject("Place", new SceneObject("Canvas").Add<Canvas>().Object);
        Frame.Of(place).Place("middle", default, new Vector2(864));
        ObjectPreview.Make(cupboard, place, new Vector2(864));
        // The preview must outlive its model, which would otherwise show in the view too.
        cupboard.Destroy();

        fixture.Draw();
        // Red alone, 1 unit wide, fills the 8 units of the place. Counting the door's transparent
        // part would halve its scale and leave this point empty.
        AssertColor(Red, fixture.ColorAt(-3.5f, 3.5f));
        AssertColor(Red, fixture.ColorAt(3.5f, -3.5f));
        AssertColor(Blue, fixture.ColorAt(0, 0));
    }

    public void Dispose() => fixture.Dispose();

    private sealed class CreationCounter : Component
    {
        [Setup] public Box? Collider;

        /// <summary>
        /// Static, so that it also counts instances the test has no reference to.
        /// </summary>
        public static int Created { get; set; }

        protected override void OnCreated() => Created++;
    }
}
