using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.Guided.Lessons;

namespace Game.Guided.Talking;

/// <summary>What a guide says. It makes room for the thing that is spoken of: above it, or below where there is no space.</summary>
public sealed class SpeechBubble : Component
{
    private const float Gap = 20;

    [Setup] private Spotlight spotlight = null!;
    [Setup] private SceneObject? piece; // stays in sight as well while its buttons are explained

    private Vector2 home;
    private Bounds? avoided;

    protected override void OnCreated() => home = Frame.Of(Object).Position;

    protected override void OnLateFrame()
    {
        if (avoided == spotlight.Lit) return;
        avoided = spotlight.Lit;
        Frame.Of(Object).Position = home;
        if (avoided is not { } lit) return;
        if (piece.Alive() is { IsActive: true } shown && MakeRoomFor(lit.With(AreaOf(shown)))) return;
        MakeRoomFor(lit);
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
