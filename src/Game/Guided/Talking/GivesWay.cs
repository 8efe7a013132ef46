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

    private Vector2 originalPosition;
    private (Bounds? Lit, Bounds? Piece) avoidedAreas;

    protected override void OnCreated() => originalPosition = Frame.Of(Object).Position;

    protected override void OnLateFrame()
    {
        var present = (spotlight.HighlightedArea, piece.Alive() is { IsActive: true } shown ? AreaOf(shown) : (Bounds?)null);
        if (avoidedAreas == present) return;
        avoidedAreas = present;
        Frame.Of(Object).Position = originalPosition;
        if (avoidedAreas is { Lit: { } lit, Piece: { } beside } && TryAvoid(lit.With(beside))) return;
        if ((avoidedAreas.Lit ?? avoidedAreas.Piece) is { } thing) TryAvoid(thing);
    }

    private bool TryAvoid(Bounds thing)
    {
        var own = AreaOf(Object);
        if (!own.Overlaps(thing)) return true;
        var screen = Frame.Of(spotlight.Object).Area;
        foreach (var way in goesAside ? GetHorizontalMoves(own, thing) : GetVerticalMoves(own, thing))
        {
            if (!screen.Contains(own.Min + way) || !screen.Contains(own.Max + way)) continue;
            Frame.Of(Object).Position = originalPosition + way;
            return true;
        }
        return false;
    }

    private static Vector2[] GetVerticalMoves(Bounds own, Bounds thing) =>
        [new(0, thing.Max.Y + Gap - own.Min.Y), new(0, thing.Min.Y - Gap - own.Max.Y)];

    /// <summary>Returns the moves to both sides, the shorter one first.</summary>
    private static Vector2[] GetHorizontalMoves(Bounds own, Bounds thing)
    {
        Vector2 left = new(thing.Min.X - Gap - own.Max.X, 0), right = new(thing.Max.X + Gap - own.Min.X, 0);
        return -left.X < right.X ? [left, right] : [right, left];
    }

    /// <summary>Returns the area of an element in the spotlight's coordinates.</summary>
    private Bounds AreaOf(SceneObject part) => Bounds.Around(Frame.Of(part).Area, part.RestToWorld * spotlight.Object.RestFromWorld);
}
