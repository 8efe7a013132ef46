using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows a detected plane, and fades it out when it is no longer needed.</summary>
public sealed class ARFeatheredPlaneMeshVisualizer : FeatherPlaneVisulaizer
{
    private const float FadeDuration = 2; // seconds

    private float _alphaOffset; // 0 is opaque, 1 invisible
    private Routine? fadeRoutine;

    /// <summary>Shows the plane at once, without a fade.</summary>
    public void EnableMeshRendering()
    {
        StopRoutine(fadeRoutine);
        SetAlphaOffset(0);
    }

    public void DisableRendering()
    {
        if (_alphaOffset == 0) fadeRoutine = StartRoutine(Fade());
    }

    private IEnumerator<Wait> Fade()
    {
        for (var time = Time.Delta; time < FadeDuration; time += Time.Delta)
        {
            SetAlphaOffset(time / FadeDuration);
            yield return Wait.Frame;
        }
        SetAlphaOffset(1);
    }

    private void SetAlphaOffset(float offset)
    {
        _alphaOffset = offset;
        PlaneImage.Tint = PlaneImage.Tint.WithAlpha(1 - offset);
    }
}
