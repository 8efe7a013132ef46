using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Behaviours.Furniture;

/// <summary>Lies over whoever sleeps in its bed. Over an empty one it is part of the furniture, and hides nothing that stands or lies before the bed.</summary>
public sealed class Quilt : Component
{
    private List<SnapPoint> pillows = [];

    protected override void OnCreated()
    {
        pillows = FindAbove<Base>()?.Object.AllBelow<SnapPoint>(inactiveToo: true) ?? [];
        foreach (var pillow in pillows)
        {
            pillow.OnSnappedEvent += Spread;
            pillow.OnUnsnappedEvent += Spread;
        }
        Spread();
    }

    private void Spread() => Get<Sprite>()?.Layer = pillows.Exists(static pillow => pillow.HasSnappables) ? World.ForegroundSortingLayer : World.StaticBGSortingLayer;
}
