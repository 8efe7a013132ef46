using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Map.House;

/// <summary>Zooms into a part of an interface panel, as a camera would do in the world.</summary>
public sealed class SheetZoom : Component
{
    private Routine? flight;

    protected override void OnDisabled() => Reset();

    /// <param name="cameraSize">Half the height of the view at the end, in world units.</param>
    /// <param name="moveSeconds">The time until the part is in the centre.</param>
    /// <param name="zoomSeconds">The time until the final size is reached.</param>
    public void ZoomInto(SceneObject part, float cameraSize, float moveSeconds, float zoomSeconds)
    {
        StopRoutine(flight);
        var goal = Vector2.Transform(part.Frame!.Area.Center, part.RestToWorld * Object.RestFromWorld);
        flight = StartRoutine(Zoom(goal, MathF.Max(1, (Camera.Main?.Size ?? cameraSize) / cameraSize), moveSeconds, zoomSeconds));
    }

    public void Reset()
    {
        StopRoutine(flight);
        Show(default, 1);
    }

    private IEnumerator<Wait> Zoom(Vector2 goal, float times, float moveSeconds, float zoomSeconds)
    {
        for (var passed = Time.Delta; passed < MathF.Max(moveSeconds, zoomSeconds); passed += Time.Delta)
        {
            Show(goal * MathF.Min(1, passed / moveSeconds), float.Lerp(1, times, MathF.Min(1, passed / zoomSeconds)));
            yield return Wait.Frame;
        }
        Show(goal, times);
    }

    private void Show(Vector2 middle, float times)
    {
        Object.LocalScale = new Vector3(times, times, 1);
        Frame.Of(Object).Position = -middle * times;
    }
}
