using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Guided.Talking;

/// <summary>
/// Moves a part of the dialogue's interface away from the highlighted item.
/// Texts move up or down; the button that continues the dialogue moves to one side.
/// </summary>
public sealed class GivesWay : Component
{
    private const float Gap = 20;

    [Setup] private Spotlight spotlight = null!;
    [Setup] private SceneObject? piece; // has to stay visible as well
    [Setup] private bool goesAside;

    private Vector2 home;
    private (Bounds? Lit, Bounds? Piece) avoided;

    protected override void OnCreated() => home = Frame.Of(Object).Position;

    protected override void OnLateFrame()
    {
        var present = (spotlight.Lit, piece.Alive() is { IsActive: true } shown ? AreaOf(shown) : (Bounds?)null);
        if (avoided == present) return;
        avoided = present;
        Frame.Of(Object).Position = home;
        if (avoided is { Lit: { } lit, Piece: { } beside } && MakeRoomFor(lit.With(beside))) return;
        if ((avoided.Lit ?? avoided.Piece) is { } thing) MakeRoomFor(thing);
    }

    private bool MakeRoomFor(Bounds thing)
    {
        var own = AreaOf(Object);
        if (!own.Overlaps(thing)) return true;
        var screen = Frame.Of(spotlight.Object).Area;
        foreach (var way in goesAside ? WaysAside(own, thing) : WaysUpAndDown(own, thing))
        {
            if (!screen.Contains(own.Min + way) || !screen.Contains(own.Max + way)) continue;
            Frame.Of(Object).Position = home + way;
            return true;
        }
        return false;
    }

    private static Vector2[] WaysUpAndDown(Bounds own, Bounds thing) =>
        [new(0, thing.Max.Y + Gap - own.Min.Y), new(0, thing.Min.Y - Gap - own.Max.Y)];

    /// <summary>Returns the moves to both sides, the shorter one first.</summary>
    private static Vector2[] WaysAside(Bounds own, Bounds thing)
    {
        Vector2 left = new(thing.Min.X - Gap - own.Max.X, 0), right = new(thing.Max.X + Gap - own.Min.X, 0);
        return -left.X < right.X ? [left, right] : [right, left];
    }

    /// <summary>Returns the area of an element in the spotlight's coordinates.</summary>
    private Bounds AreaOf(SceneObject part) => Bounds.Around(Frame.Of(part).Area, part.StillToWorld * spotlight.Object.StillFromWorld);
}
