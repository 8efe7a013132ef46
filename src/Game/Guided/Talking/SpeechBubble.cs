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

    private Vector2 home;
    private Bounds? avoided;

    protected override void OnCreated() => home = Frame.Of(Object).Position;

    protected override void OnLateFrame()
    {
        if (avoided == spotlight.Lit) return;
        avoided = spotlight.Lit;
        var frame = Frame.Of(Object);
        frame.Position = home;
        if (avoided is not { } lit) return;
        var own = Bounds.Around(frame.Area, Object.StillToWorld * spotlight.Object.StillFromWorld);
        if (!own.Overlaps(lit)) return;
        var screen = Frame.Of(spotlight.Object).Area;
        var (up, down) = (lit.Max.Y + Gap - own.Min.Y, lit.Min.Y - Gap - own.Max.Y);
        if (own.Max.Y + up <= screen.Max.Y) frame.Position = home + new Vector2(0, up);
        else if (own.Min.Y + down >= screen.Min.Y) frame.Position = home + new Vector2(0, down);
    }
}
