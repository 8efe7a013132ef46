/*
 * Checks what happens to items that land in water: the child named Ripple that they get and lose,
 * its size and place, and the surface they come to rest on. The first tests build a small pond in
 * a Playroom, while the last one opens a scene of the game.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.WorldModel;

public sealed class WaterTests : IDisposable
{
    private readonly Playroom room = new();

    public void Dispose() => room.Dispose();

    [Fact]
    public void An_item_has_ripples_only_while_in_the_water()
    {
        var pond = room.Put("Pond", 0, 0);
        var duck = room.Put("Cup", 5, -3);
        // The second round shows that ripples come back after they were removed, and that there is
        // still just one.
        for (var bath = 0; bath < 2; bath++)
        {
            room.Drag(duck, new Vector2(0, 2));
            room.Run(1.5);
            Assert.Single(duck.Children, static child => child.Name == "Ripple");
            room.Drag(duck, new Vector2(5, -3));
            room.Run(1.5);
            Assert.DoesNotContain(duck.Children, static child => child.Name == "Ripple");
        }
        room.Drag(duck, new Vector2(0, 2));
        room.Run(1.5);
        // In this last bath the water goes away under the duck. The items are dropped before the
        // pond is switched off, and the duck has to lose its ripples although nobody dragged it
        // out.
        HeldItems.DropAll(pond); // as when the player deletes the pond
        pond.Active = false;
        room.Run(1.5);
        Assert.DoesNotContain(duck.Children, static child => child.Name == "Ripple");
    }

    [Fact]
    public void Ripples_are_as_wide_as_a_photographed_toy_and_at_its_lower_edge()
    {
        room.Put("Pond", 0, 0);
        var toy = room.Put("Cup", 5, -3, static toy =>
        {
            toy.LocalScale *= 2;
            toy.Get<Box>()!.Offset = default; // the origin is in the middle of the photo
            // Measure comes last so that it sees the new scale and the moved box.
            toy.Get<Base>()!.Measure();
        });
        room.Drag(toy, new Vector2(0, 2));
        room.Run(1.5);
        var ripple = toy.Child("Ripple")!;
        var toyArea = toy.Get<Box>()!.Bounds;
        Assert.Equal(toyArea.Size.X, ripple.Scale.X * 1.28f, 0.01f);
        // The ripple may be up to 0.3 below the lower edge. One at the toy's origin, in the middle
        // of the box, would give a negative number and fail.
        Assert.InRange(toyArea.Min.Y - ripple.Position.Y, 0, 0.3f);
    }

    /// <summary>A frog sits on the leaf, and the jug moves forward so that the frog doesn't hide it.</summary>
    [Fact]
    public void A_jug_dropped_behind_a_water_lily_does_not_swim_on_its_leaf()
    {
        using var river = new Playroom("Serialized_DIY_Picnic_Scene", Playroom.GameContent);
        // The jug and the leaf can be found by name only once the room is there.
        river.WaitForRoom();
        var jug = Scenes.Named("Lemonade")!;
        river.Drag(jug, new Vector2(-3.03f, -2.09f));
        river.Run(1.5);
        Assert.IsType<Water>(jug.Get<Draggable>()!.LandedSurface);
        // Landing on water isn't enough, as the jug could still be drawn on the leaf. Its position
        // has to be outside the leaf's collider too.
        Assert.False(Scenes.Named("LilyPad")!.FindBelow<Surface>()!.Collider.Contains(jug.Position.Flat()));
    }
}
