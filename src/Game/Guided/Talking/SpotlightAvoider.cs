using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Guided.Talking;

/// <summary>
/// Moves a part of the dialogue's interface away from the highlighted item.
/// Texts move up or down, and the button that continues the dialogue moves left or right.
/// </summary>
public sealed class SpotlightAvoider : Component
{
    private const float Gap = 20;

    [Setup] private Spotlight spotlight = null!;
    [Setup] private SceneObject? otherObstacle; // has to stay visible as well
    [Setup] private bool movesSideways;

    private Vector2 originalPosition;
    private (Bounds? Highlighted, Bounds? Other) avoidedAreas;

    protected override void OnCreated() => originalPosition = Frame.Of(Object).Position;

    protected override void OnLateFrame()
    {
        var currentAreas = (spotlight.HighlightedArea, otherObstacle.Alive() is { IsActive: true } shown ? GetArea(shown) : (Bounds?)null);
        if (avoidedAreas == currentAreas) return;
        avoidedAreas = currentAreas;
        Frame.Of(Object).Position = originalPosition;
        if (avoidedAreas is { Highlighted: { } highlighted, Other: { } other } && TryAvoid(highlighted.With(other))) return;
        if ((avoidedAreas.Highlighted ?? avoidedAreas.Other) is { } obstacle) TryAvoid(obstacle);
    }

    private bool TryAvoid(Bounds obstacle)
    {
        var area = GetArea(Object);
        if (!area.Overlaps(obstacle)) return true;
        var screen = Frame.Of(spotlight.Object).Area;
        foreach (var move in movesSideways ? GetHorizontalMoves(area, obstacle) : GetVerticalMoves(area, obstacle))
        {
            if (!screen.Contains(area.Min + move) || !screen.Contains(area.Max + move)) continue;
            Frame.Of(Object).Position = originalPosition + move;
            return true;
        }
        return false;
    }

    private static Vector2[] GetVerticalMoves(Bounds area, Bounds obstacle) =>
        [new(0, obstacle.Max.Y + Gap - area.Min.Y), new(0, obstacle.Min.Y - Gap - area.Max.Y)];

    /// <summary>Returns the moves to both sides, the shorter one first.</summary>
    private static Vector2[] GetHorizontalMoves(Bounds area, Bounds obstacle)
    {
        var left = new Vector2(obstacle.Min.X - Gap - area.Max.X, 0);
        var right = new Vector2(obstacle.Max.X + Gap - area.Min.X, 0);
        return -left.X < right.X ? [left, right] : [right, left];
    }

    /// <summary>Returns the area of an element in the spotlight's coordinates.</summary>
    private Bounds GetArea(SceneObject part) => Bounds.Around(Frame.Of(part).Area, part.RestToWorld * spotlight.Object.RestFromWorld);
}
