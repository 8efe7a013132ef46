using Engine.Drawing;

namespace Engine.Animation;

/// <summary>The opacity that clips give an object. A copy of the object begins opaque, whatever clip the original is playing.</summary>
internal sealed class AnimatedFade : Fade
{
    protected override void OnCreated() => Alpha = 1;
}
