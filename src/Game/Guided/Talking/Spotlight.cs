using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;

namespace Game.Guided.Talking;

/// <summary>Leaves one thing bright and within reach, wherever it is and however large the screen: four shades lie around it.</summary>
public sealed class Spotlight : Component
{
    private const float LeastSize = 120; // what lies outside the view is pointed at from the edge
    private const float Glow = 30; // how far the ring shines beyond its line
    private const float HandLength = 150;

    [Setup] private SceneObject left = null!;
    [Setup] private SceneObject right = null!;
    [Setup] private SceneObject above = null!;
    [Setup] private SceneObject below = null!;
    [Setup] private SceneObject corners = null!; // round the hole between them
    [Setup] private SceneObject ring = null!;
    [Setup] private SceneObject hand = null!;
    [Setup] private float air = 14;

    private SceneObject? target;
    private bool dims;
    private bool taps;
    private bool rings;

    public SceneObject? Target => target.Alive();

    /// <summary>Everything but its target is dark.</summary>
    public bool IsDimming => dims && Target is not null;

    /// <summary>What it leaves bright, as this sheet measures; nothing while it points at nothing.</summary>
    public Bounds? Lit { get; private set; }

    /// <param name="dims">Everything else is dark and out of reach.</param>
    /// <param name="taps">A hand shows that it is to be pressed.</param>
    /// <param name="rings">A ring shines around it; without one, only words make room for it.</param>
    public void PointAt(SceneObject? thing, bool dims, bool taps = true, bool rings = true)
    {
        if (target == thing && this.dims == dims) return;
        (target, this.dims, this.taps, this.rings) = (thing, dims, taps, rings);
        left.Active = right.Active = above.Active = below.Active = corners.Active = thing is not null && dims;
        Follow();
    }

    /// <summary>Buttons of the interface lie on a sheet; others stand in the world.</summary>
    public static bool IsInWorld(SceneObject thing) => thing.FindAbove<Canvas>() is null or { InWorld: true };

    /// <summary>Whether this pixel of the screen, counted from the lower left, is one of those that it leaves bright.</summary>
    public bool Lights(Vector2 pixel)
    {
        var sheet = Frame.Of(Object).Area;
        return Lit is { } lit && lit.Contains(sheet.Min + pixel * sheet.Size / Screen.Size);
    }

    protected override void OnLateFrame() => Follow();

    private void Follow()
    {
        Lit = null;
        // Under the shades nothing else can be opened; a hint waits until the thing is in sight again.
        var thing = Target is { } known && (dims || !IsCovered(known)) ? known : null;
        ring.Active = thing is not null && rings;
        hand.Active = thing is not null && taps;
        if (thing is null) return;
        var sheet = Frame.Of(Object).Area;
        var hole = OnWholePixels(sheet, Within(sheet, Bounds.Around(AreaOf(thing), thing.StillToWorld * Object.StillFromWorld), air));
        Lit = hole;
        Cover(left, new Bounds(sheet.Min, new Vector2(hole.Min.X, sheet.Max.Y)));
        Cover(right, new Bounds(new Vector2(hole.Max.X, sheet.Min.Y), sheet.Max));
        Cover(above, new Bounds(new Vector2(hole.Min.X, hole.Max.Y), new Vector2(hole.Max.X, sheet.Max.Y)));
        Cover(below, new Bounds(new Vector2(hole.Min.X, sheet.Min.Y), new Vector2(hole.Max.X, hole.Min.Y)));
        Cover(corners, hole);
        Cover(ring, new Bounds(hole.Min - new Vector2(Glow), hole.Max + new Vector2(Glow)));
        Frame.Of(hand).Position = hole.Center;
        hand.LocalScale = hand.LocalScale with { Y = hole.Center.Y - HandLength < sheet.Min.Y ? -1 : 1 }; // it points from above where there is no room for it below
    }

    /// <summary>By another screen; the guides themselves make room.</summary>
    private bool IsCovered(SceneObject thing) => Nodes.Cover(thing, Vector2.Transform(AreaOf(thing).Center, thing.ToWorld), FindAbove<Canvas>()!.Object);

    private static Bounds Within(Bounds sheet, Bounds thing, float air)
    {
        var least = Vector2.Min(thing.Size + new Vector2(2 * air), new Vector2(LeastSize));
        return new Bounds(Vector2.Clamp(thing.Min - new Vector2(air), sheet.Min, sheet.Max - least), Vector2.Clamp(thing.Max + new Vector2(air), sheet.Min + least, sheet.Max));
    }

    /// <summary>Between shades that meet within a pixel a bright line would be seen.</summary>
    private static Bounds OnWholePixels(Bounds sheet, Bounds hole)
    {
        var pixel = sheet.Size / Screen.Size;
        return new Bounds(Round(hole.Min), Round(hole.Max));

        Vector2 Round(Vector2 corner) => sheet.Min + Vector2.Round((corner - sheet.Min) / pixel) * pixel;
    }

    private static Bounds AreaOf(SceneObject thing)
    {
        if (thing.Frame is { } frame && !IsInWorld(thing)) return frame.Area;
        var box = thing.Get<Collider>()?.Bounds ?? thing.FindBelow<Drawable>()?.Bounds ?? new Bounds(thing.Position.Flat(), thing.Position.Flat());
        return Bounds.Around(box, thing.FromWorld);
    }

    /// <summary>The parts hang on the middle of the sheet.</summary>
    private static void Cover(SceneObject part, Bounds area)
    {
        var frame = Frame.Of(part);
        frame.Position = area.Center;
        frame.Size = Vector2.Max(area.Size, Vector2.Zero);
    }
}
