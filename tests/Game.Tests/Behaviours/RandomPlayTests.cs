using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Game.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Behaviours;

/// <summary>Children do everything with everything. Whatever they do, no toy may get lost, hang in the air or be out of reach.</summary>
public sealed class RandomPlayTests
{
    private const int Moves = 400;
    private const int MovesBetweenChecks = 20;

    private static readonly int Games = Environment.GetEnvironmentVariable("LONG_CHECK") is null ? 5 : 200;

    [Fact]
    public void NothingGetsLostWhateverAChildDoes()
    {
        for (var seed = 1; seed <= Games; seed++) PlayOnce(seed);
    }

    private static void PlayOnce(int seed)
    {
        var dice = new Random(seed);
        using var room = new Playroom();
        Furnish(room);
        for (var move = 1; move <= Moves; move++)
        {
            var what = Play(room, dice);
            room.Run(dice.NextDouble() * 0.5);
            if (move % MovesBetweenChecks != 0) continue;
            room.Run(3);
            Assert.True(FindFault() is not { } fault, $"Game {seed}, move {move} ({what}): {FindFault()}");
        }
        Assert.Empty(room.Complaints);
    }

    internal static void Furnish(Playroom room)
    {
        foreach (var (template, x, y) in new[]
        {
            ("Fridge", -6f, -3f), ("Table", -2f, -4f), ("Shelf", 3f, 1f), ("Shelf", -2f, 1f), ("Plate", 2f, -2.5f), ("Crate", 5f, -3f), ("Bin", 7f, -4f),
            ("Basket", 1f, -4.5f), ("Bag", 3.5f, -4f), ("Chest", -2f, 2f), ("Bag", -5f, 2f),
            ("Cup", -3f, 0f), ("Cup", -2f, 0f), ("Cup", -1f, 0f), ("Cup", 0f, -3f), ("Apple", 2f, -4f), ("Apple", 3f, -3f), ("Apple", -6f, 2f),
        }) room.Put(template, x, y);
        room.Put("Phone", 4, -3, phone => Scenes.All<SnapPoint>()[0].Snap(phone.Get<Snappable>()));
    }

    internal static string Play(Playroom room, Random dice)
    {
        var things = Scenes.All<Draggable>();
        var places = Scenes.All<Collider>();
        if (dice.Next(4) == 0)
        {
            var tapped = places[dice.Next(places.Count)];
            room.Tap(tapped.Center);
            return $"tap {tapped.Path}";
        }
        var thing = things[dice.Next(things.Count)];
        // Mostly to where something is, sometimes anywhere.
        var to = dice.Next(4) == 0
            ? new Vector2(dice.NextSingle() * 18 - 9, dice.NextSingle() * 12 - 6)
            : places[dice.Next(places.Count)].Center + new Vector2(dice.NextSingle() - 0.5f, dice.NextSingle() - 0.5f);
        room.Drag(thing, to);
        return $"drag {thing.Path} to {to}";
    }

    internal static string? FindFault()
    {
        foreach (var thing in Scenes.All<Draggable>())
            if (WhatIsWrongWith(thing) is { } fault) return $"{thing.Object.Path} at {thing.Object.Position} {fault}";
        return null;
    }

    private static string? WhatIsWrongWith(Draggable thing)
    {
        if (thing.CurrentState != (Door.IsClosedOver(thing.Object.Parent) ? Draggable.State.Inactive : Draggable.State.Stable)) return $"is {thing.CurrentState}";
        if (thing.Get<Snappable>()!.CurrentSnapPoint is { } point)
            return point.Contains(thing.Get<Snappable>()!) && Vector2.Distance(thing.GetDragPosition(), new Vector2(point.Object.Position.X, point.Object.Position.Y)) < 0.02f ? null : "is not where it clicked into place";
        return thing.IsInSurface(thing.LandedSurface.Alive()) ? null : "hangs in the air";
    }
}
