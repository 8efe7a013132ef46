using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Guided.House;

/// <summary>Lets one part of a sheet come closer, as if a camera flew there.</summary>
public sealed class SheetZoom : Component
{
    private Routine? flight;

    protected override void OnDisabled() => Reset();

    /// <param name="cameraSize">Half the height, in world units, that would be seen at the end.</param>
    public void ZoomInto(SceneObject part, float cameraSize, float seconds)
    {
        StopRoutine(flight);
        var goal = Vector2.Transform(part.Frame!.Area.Center, part.StillToWorld * Object.StillFromWorld);
        flight = StartRoutine(Zoom(goal, MathF.Max(1, (Camera.Main?.Size ?? cameraSize) / cameraSize), seconds));
    }

    public void Reset()
    {
        StopRoutine(flight);
        Show(default, 1);
    }

    private IEnumerator<Wait> Zoom(Vector2 goal, float times, float seconds)
    {
        for (var passed = 0f; passed < seconds; passed += Time.Delta)
        {
            Show(goal * (passed / seconds), float.Lerp(1, times, passed / seconds));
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
