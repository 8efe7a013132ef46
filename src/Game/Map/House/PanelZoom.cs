using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Map.House;

/// <summary>Zooms into a part of an interface panel, as a camera would do in the world.</summary>
public sealed class PanelZoom : Component
{
    private Routine? zoomRoutine;

    protected override void OnDisabled() => Reset();

    /// <param name="cameraSize">Half the height of the view at the end, in world units.</param>
    /// <param name="moveSeconds">The time until the part is in the centre.</param>
    /// <param name="zoomSeconds">The time until the final size is reached.</param>
    public void ZoomInto(SceneObject part, float cameraSize, float moveSeconds, float zoomSeconds)
    {
        StopRoutine(zoomRoutine);
        var target = Vector2.Transform(part.Frame!.Area.Center, part.RestToWorld * Object.RestFromWorld);
        zoomRoutine = StartRoutine(Zoom(target, MathF.Max(1, (Camera.Main?.Size ?? cameraSize) / cameraSize), moveSeconds, zoomSeconds));
    }

    public void Reset()
    {
        StopRoutine(zoomRoutine);
        Show(default, 1);
    }

    private IEnumerator<Wait> Zoom(Vector2 target, float scale, float moveSeconds, float zoomSeconds)
    {
        for (var elapsed = Time.Delta; elapsed < MathF.Max(moveSeconds, zoomSeconds); elapsed += Time.Delta)
        {
            Show(target * MathF.Min(1, elapsed / moveSeconds), float.Lerp(1, scale, MathF.Min(1, elapsed / zoomSeconds)));
            yield return Wait.Frame;
        }
        Show(target, scale);
    }

    private void Show(Vector2 center, float scale)
    {
        Object.LocalScale = new Vector3(scale, scale, 1);
        Frame.Of(Object).Position = -center * scale;
    }
}
