using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows a plane until it is clear where something can stand, and then fades away.</summary>
public sealed class ARFeatheredPlaneMeshVisualizer : FeatherPlaneVisulaizer
{
    private const float TimeToFade = 2; // seconds

    private float _alphaOffset; // 0 is fully drawn, 1 gone
    private Routine? fading;

    /// <summary>It is seen at once.</summary>
    public void EnableMeshRendering()
    {
        StopRoutine(fading);
        SetAlphaOffset(0);
    }

    public void DisableRendering()
    {
        if (_alphaOffset == 0) fading = StartRoutine(Fade());
    }

    private IEnumerator<Wait> Fade()
    {
        for (var time = Time.Delta; time < TimeToFade; time += Time.Delta)
        {
            SetAlphaOffset(time / TimeToFade);
            yield return Wait.Frame;
        }
        SetAlphaOffset(1);
    }

    private void SetAlphaOffset(float offset)
    {
        _alphaOffset = offset;
        Looks.Tint = Looks.Tint.WithAlpha(1 - offset);
    }
}
