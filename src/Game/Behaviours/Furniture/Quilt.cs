using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Behaviours.Furniture;

/// <summary>Lies over whoever sleeps in its bed, and over an empty one behind what lies there. A bed with all that is in it is one piece of furniture: it hides nothing that stands before it.</summary>
public sealed class Quilt : Component
{
    private List<SnapPoint> pillows = [];

    protected override void OnCreated()
    {
        if (FindAbove<Base>()?.Object is not { } bed) return;
        bed.GetOrAddComponent<SortingGroup>().Layer = World.StaticBGSortingLayer;
        pillows = bed.AllBelow<SnapPoint>(inactiveToo: true);
        foreach (var pillow in pillows)
        {
            pillow.OnSnappedEvent += Spread;
            pillow.OnUnsnappedEvent += Spread;
        }
        Spread();
    }

    private void Spread() => Get<Sprite>()?.Layer = pillows.Exists(static pillow => pillow.HasSnappables) ? World.ForegroundSortingLayer : World.StaticBGSortingLayer;
}
