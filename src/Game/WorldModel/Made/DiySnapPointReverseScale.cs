using System.Numerics;
using Engine.Objects;
using Game.Behaviours.Snapping;

namespace Game.WorldModel.Made;

/// <summary>Keeps what hangs on a thing at its own size while the thing is made larger or smaller.</summary>
public sealed class DiySnapPointReverseScale : Component
{
    private List<SnapPoint> snapPoints = [];
    private float originalObjScale;

    protected override void OnStarted()
    {
        snapPoints = Object.AllBelow<SnapPoint>();
        originalObjScale = Object.LocalScale.X;
    }

    protected override void OnFrame()
    {
        if (Object.LocalScale.X == 0) return;
        var scale = new Vector3(originalObjScale / Object.LocalScale.X);
        foreach (var point in snapPoints)
            if (!point.IsGone) point.Object.LocalScale = scale;
    }
}
