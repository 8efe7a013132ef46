using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Cameras;
using Game.Characters;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Behaviours;

/// <summary>Makes random moves with all kinds of items. None may be lost, lose its shape or hang in the air.</summary>
public sealed class RandomPlayTests
{
    private const int Moves = 400;
    private const int MovesBetweenChecks = 20;

    [Fact]
    public void After_random_moves_every_item_rests_on_a_surface_or_snap_point() => RandomGames.Play(few: 5, many: 200, PlayOnce);

    /// <summary>Plays in a hall with all kinds of furniture, and restarts the game after every 20 moves.</summary>
    [Fact]
    public void No_item_is_lost_over_twenty_restarts_with_random_moves() => RandomGames.Play(few: 1, many: 200, PlayWithRestarts);

    private static void PlayWithRestarts(int seed)
    {
        var random = new Random(seed);
        using var room = new Playroom("Serialized_Hall");
        room.WaitForRoom();
        for (var round = 1; round <= Moves / MovesBetweenChecks; round++)
        {
            var moves = new List<string>();
            for (var move = 0; move < MovesBetweenChecks; move++)
            {
                moves.Add(Play(room, random));
                room.Run(random.NextDouble() * 0.5);
            }
            room.Run(3);
            Check("before");
            Scenes.First<GameLogic>()!.SaveGameInOneFrame(); // saving gives each item its number
            var before = GetItemIds();
            room.Restart();
            room.Run(2);
            Check("after");
            var after = GetItemIds();
            Assert.Equal(after.Distinct().Count(), after.Count);
            Assert.True(!before.Except(after).Any(), $"Game {seed}, restart {round} lost {string.Join(", ", before.Except(after))}");

            void Check(string when) =>
                Assert.True(
                    FindLastingFault(room) is null, $"Game {seed}, {when} restart {round}: {FindFault()}\n{string.Join('\n', moves)}");
        }
        Assert.Empty(room.Problems);
    }

    /// <summary>Returns the names and numbers of all items in the scene that are saved.</summary>
    internal static List<string> GetItemIds(bool inactiveToo = true) =>
    [
        .. Scenes.All<Serialized>(inactiveToo).Select(static item => $"{item.Name} {item.GetID()}")
    ];

    private static void PlayOnce(int seed)
    {
        var random = new Random(seed);
        using var room = new Playroom();
        Furnish(room);
        for (var move = 1; move <= Moves; move++)
        {
            var description = Play(room, random);
            room.Run(random.NextDouble() * 0.5);
            if (move % MovesBetweenChecks != 0) continue;
            room.Run(3);
            Assert.True(FindFault() is null, $"Game {seed}, move {move} ({description}): {FindFault()}");
        }
        Assert.Empty(room.Problems);
    }

    internal static void Furnish(Playroom room)
    {
        (string Template, float X, float Y)[] items =
        [
            ("Fridge", -6, -3), ("Table", -2, -4), ("Shelf", 3, 1), ("Shelf", -2, 1), ("Plate", 2, -2.5f), ("Crate", 5, -3), ("Bin", 7, -4),
            ("Basket", 1, -4.5f), ("Bag", 3.5f, -4), ("Chest", -2, 2), ("Bag", -5, 2),
            ("Cup", -3, 0), ("Cup", -2, 0), ("Cup", -1, 0), ("Cup", 0, -3), ("Apple", 2, -4), ("Apple", 3, -3), ("Apple", -6, 2),
            ("Tray", 4, -3),
        ];
        foreach (var (template, x, y) in items) room.Put(template, x, y);
        room.Put("Phone", 4, -3, phone => Scenes.All<SnapPoint>()[0].Snap(phone.Get<Snappable>()));
    }

    /// <summary>Taps an object or drags an item, but presses no buttons. Returns a description of the move.</summary>
    /// <param name="canLeave">Whether a tap on the steps behind grandma's doors and shelves may lead to another place.</param>
    internal static string Play(Playroom room, Random random, bool canLeave = false)
    {
        foreach (var buttons in Scenes.All<Canvas>()) buttons.Enabled = false; // some buttons lead out of the room
        if (!canLeave)
            foreach (var steps in Scenes.All<Collider>().Where(static collider => collider.Name == "Steps")) steps.Enabled = false;
        return Touch(room, random);
    }

    /// <summary>Taps an object or drags an item, and may hit a button. Returns a description of the move.</summary>
    internal static string Touch(Playroom room, Random random)
    {
        var items = Scenes.All<Draggable>();
        var colliders = Scenes.All<Collider>();
        if (items.Count == 0 || random.Next(4) == 0) // all items may have been thrown away
        {
            var tapped = colliders[random.Next(colliders.Count)];
            MoveCameraTo(tapped.Center.X);
            room.Tap(tapped.Center);
            return $"tap {tapped.Path}";
        }
        var item = items[random.Next(items.Count)];
        MoveCameraTo(item.Object.Position.X);
        var view = Camera.Main!.View;
        colliders.RemoveAll(collider => !view.Contains(collider.Center));
        // Mostly to another object, sometimes anywhere.
        var to = random.Next(4) == 0 || colliders.Count == 0
            ? view.Min + view.Size * new Vector2(random.NextSingle() * 1.2f - 0.1f, random.NextSingle() * 1.2f - 0.1f)
            : colliders[random.Next(colliders.Count)].Center + new Vector2(random.NextSingle() - 0.5f, random.NextSingle() - 0.5f);
        room.Drag(item, to);
        return $"drag {item.Path} to {to}";
    }

    internal static string? FindFault()
    {
        foreach (var item in Scenes.All<Draggable>())
            if (FindFaultOf(item) is { } fault) return $"{item.Object.Path} at {item.Object.Position} {fault}";
        return null;
    }

    internal static void MoveCameraTo(float x)
    {
        if (Camera.Main!.Get<Pan>() is not { } pan) return;
        Camera.Main.Object.Position = Camera.Main.Object.Position with { X = x };
        pan.ClampCameraPosition();
    }

    /// <summary>
    /// Returns a fault that lasts for a second. Shorter ones don't count, since furniture may be receiving a new item.
    /// </summary>
    internal static string? FindLastingFault(Playroom room)
    {
        var fault = FindFault();
        for (var wait = 0; wait < 10 && fault is not null; wait++)
        {
            room.Run(0.1);
            fault = FindFault();
        }
        return fault;
    }

    private static string? FindFaultOf(Draggable item)
    {
        if (item.CurrentState != (Covers.IsCovered(item.Object.Parent) ? Draggable.State.Inactive : Draggable.State.Stable))
            return $"is {item.CurrentState}";
        if (item.Object.LocalScale is var shape && MathF.Abs(MathF.Abs(shape.X) - MathF.Abs(shape.Y)) > 0.001f)
            return $"has lost its shape: {shape}";
        if (item.Get<Snappable>() is { CurrentSnapPoint: { } point } snappable)
        {
            var grip = new Vector2(0, point is HoldPoint ? snappable.GripHeight * item.GetDragHeight() : 0);
            return point.Contains(snappable) && Vector2.Distance(item.GetDragPosition(), Vector2.Transform(-grip, point.Object.ToWorld)) < 0.02f
                ? null
                : "is not where it clicked into place";
        }
        // Characters that were loaded with the place stand there without having landed.
        if (item.IsInSurface(item.LandedSurface.Alive()) || (item.LandedSurface is null && item.Get<Character>() is not null))
            return null;
        return $"hangs in the air: its foot is at {item.Get<Base>()!.GetBottomEdgeCoordinate}, "
            + $"{item.LandedSurface} goes from {item.LandedSurface?.GetBottomEdge()} to {item.LandedSurface?.GetTopEdge()}";
    }
}
