using Engine.Drawing;

namespace Engine.Animation;

/// <summary>How solid clips make an object. A copy begins solid, whatever the clip of the original was just doing.</summary>
internal sealed class ClipFade : Fade
{
    protected override void OnCreated() => Alpha = 1;
}
