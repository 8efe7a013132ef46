using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Guided.Talking;

/// <summary>What a guide says. It makes room for the thing that is spoken of: above it, or below where there is no space.</summary>
public sealed class SpeechBubble : Component
{
    private const float Gap = 20;

    [Setup] private Spotlight spotlight = null!;
    [Setup] private SceneObject? piece; // stays in sight as well, whatever is spoken of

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
        var (up, down) = (thing.Max.Y + Gap - own.Min.Y, thing.Min.Y - Gap - own.Max.Y);
        if (own.Max.Y + up <= screen.Max.Y) Frame.Of(Object).Position = home + new Vector2(0, up);
        else if (own.Min.Y + down >= screen.Min.Y) Frame.Of(Object).Position = home + new Vector2(0, down);
        else return false;
        return true;
    }

    /// <summary>Where it lies on the spotlight's sheet.</summary>
    private Bounds AreaOf(SceneObject part) => Bounds.Around(Frame.Of(part).Area, part.StillToWorld * spotlight.Object.StillFromWorld);
}
