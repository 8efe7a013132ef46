using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Map.House;

/// <summary>Lets one part of a sheet come closer, as if a camera flew there.</summary>
public sealed class SheetZoom : Component
{
    private Routine? flight;

    protected override void OnDisabled() => Reset();

    /// <param name="cameraSize">Half the height, in world units, that would be seen at the end.</param>
    /// <param name="moveSeconds">Until the part is in the middle.</param>
    /// <param name="zoomSeconds">Until it is that close.</param>
    public void ZoomInto(SceneObject part, float cameraSize, float moveSeconds, float zoomSeconds)
    {
        StopRoutine(flight);
        var goal = Vector2.Transform(part.Frame!.Area.Center, part.StillToWorld * Object.StillFromWorld);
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
