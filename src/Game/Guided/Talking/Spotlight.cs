using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;

namespace Game.Guided.Talking;

/// <summary>Highlights an object on screens of any size. Four dark panels around it cover and block everything else.</summary>
public sealed class Spotlight : Component
{
    private const float MinSize = 120; // of the highlighted area, which is at the edge if the object is outside the view
    private const float RingMargin = 30; // how far the ring extends beyond the highlighted area
    private const float HandLength = 150;

    [Setup] private SceneObject left = null!;
    [Setup] private SceneObject right = null!;
    [Setup] private SceneObject above = null!;
    [Setup] private SceneObject below = null!;
    [Setup] private SceneObject corners = null!; // rounds the corners of the highlighted area
    [Setup] private SceneObject ring = null!;
    [Setup] private SceneObject hand = null!;
    [Setup] private float margin = 14;

    private SceneObject? target;
    private bool hasDarkPanels;
    private bool hasHand;
    private bool hasRing;

    public SceneObject? Target => target.Alive();

    /// <summary>Whether the object that is highlighted has just been hidden or covered.</summary>
    public bool HasLostTarget => HighlightedArea is not null && (Target is not { } current || IsCovered(current));

    /// <summary>Whether everything except the target is dark.</summary>
    public bool IsDimming => hasDarkPanels && Target is not null;

    /// <summary>The highlighted area in this panel's coordinates; null if there is none.</summary>
    public Bounds? HighlightedArea { get; private set; }

    /// <param name="hasDarkPanels">Whether to darken and block everything else.</param>
    /// <param name="hasHand">Whether to show a hand that taps on the object.</param>
    /// <param name="hasRing">Whether to show a ring around the object. Without it, only the dialogue's interface makes room.</param>
    public void PointAt(SceneObject? sceneObject, bool hasDarkPanels, bool hasHand = true, bool hasRing = true)
    {
        if (target == sceneObject && this.hasDarkPanels == hasDarkPanels) return;
        target = sceneObject;
        this.hasDarkPanels = hasDarkPanels;
        this.hasHand = hasHand;
        this.hasRing = hasRing;
        UpdateHighlight();
    }

    /// <summary>Whether an object is in the world and not on a screen interface.</summary>
    public static bool IsInWorld(SceneObject sceneObject) => sceneObject.FindAbove<Canvas>() is null or { InWorld: true };

    /// <summary>Whether a pixel is within the highlighted area. Pixels are counted from the lower left corner of the screen.</summary>
    public bool IsHighlighted(Vector2 pixel)
    {
        var panelArea = Frame.Of(Object).Area;
        return HighlightedArea is { } area && area.Contains(panelArea.Min + pixel * panelArea.Size / Screen.Size);
    }

    protected override void OnLateFrame() => UpdateHighlight();

    private void UpdateHighlight()
    {
        HighlightedArea = null;
        // The player may have opened another screen, which has to stay usable until it is closed.
        var visibleTarget = Target is { } current && !IsCovered(current) ? current : null;
        left.Active = right.Active = above.Active = below.Active = corners.Active = visibleTarget is not null && hasDarkPanels;
        ring.Active = visibleTarget is not null && hasRing;
        hand.Active = visibleTarget is not null && hasHand;
        if (visibleTarget is null) return;
        var panelArea = Frame.Of(Object).Area;
        var targetArea = Bounds.Around(GetArea(visibleTarget), visibleTarget.RestToWorld * Object.RestFromWorld);
        var area = AlignWithPixels(panelArea, FitIntoPanel(panelArea, targetArea, margin));
        HighlightedArea = area;
        SetArea(left, new Bounds(panelArea.Min, new Vector2(area.Min.X, panelArea.Max.Y)));
        SetArea(right, new Bounds(new Vector2(area.Max.X, panelArea.Min.Y), panelArea.Max));
        SetArea(above, new Bounds(new Vector2(area.Min.X, area.Max.Y), new Vector2(area.Max.X, panelArea.Max.Y)));
        SetArea(below, new Bounds(new Vector2(area.Min.X, panelArea.Min.Y), new Vector2(area.Max.X, area.Min.Y)));
        SetArea(corners, area);
        SetArea(ring, new Bounds(area.Min - new Vector2(RingMargin), area.Max + new Vector2(RingMargin)));
        Frame.Of(hand).Position = area.Center;
        // The hand points from above if there is no room below.
        hand.LocalScale = hand.LocalScale with { Y = area.Center.Y - HandLength < panelArea.Min.Y ? -1 : 1 };
    }

    /// <summary>Whether another screen covers the object. The dialogue's own interface doesn't count.</summary>
    private bool IsCovered(SceneObject sceneObject) =>
        HitTest.IsCovered(sceneObject, Vector2.Transform(GetArea(sceneObject).Center, sceneObject.ToWorld), FindAbove<Canvas>()!.Object);

    private static Bounds FitIntoPanel(Bounds panelArea, Bounds target, float margin)
    {
        var minSize = Vector2.Min(target.Size + new Vector2(2 * margin), new Vector2(MinSize));
        return new Bounds(
            Vector2.Clamp(target.Min - new Vector2(margin), panelArea.Min, panelArea.Max - minSize),
            Vector2.Clamp(target.Max + new Vector2(margin), panelArea.Min + minSize, panelArea.Max));
    }

    /// <summary>Aligns an area with the pixels of the screen, since a bright line would be visible between the panels otherwise.</summary>
    private static Bounds AlignWithPixels(Bounds panelArea, Bounds area)
    {
        var pixel = panelArea.Size / Screen.Size;
        return new Bounds(Round(area.Min), Round(area.Max));

        Vector2 Round(Vector2 corner) => panelArea.Min + Vector2.Round((corner - panelArea.Min) / pixel) * pixel;
    }

    private static Bounds GetArea(SceneObject sceneObject)
    {
        if (sceneObject.Frame is { } frame && !IsInWorld(sceneObject)) return frame.Area;
        var box = sceneObject.Get<Collider>()?.Bounds ?? sceneObject.FindBelow<Drawable>()?.Bounds
            ?? new Bounds(sceneObject.Position.Flat(), sceneObject.Position.Flat());
        return Bounds.Around(box, sceneObject.FromWorld);
    }

    /// <summary>Moves a part to an area. All parts are positioned relative to the centre of the panel.</summary>
    private static void SetArea(SceneObject part, Bounds area)
    {
        var frame = Frame.Of(part);
        frame.Position = area.Center;
        frame.Size = Vector2.Max(area.Size, Vector2.Zero);
    }
}
