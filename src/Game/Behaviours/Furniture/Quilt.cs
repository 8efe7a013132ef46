using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Behaviours.Furniture;

/// <summary>
/// A quilt that covers sleeping characters. In an empty bed, it is drawn behind the items that lie there.
/// The whole bed is drawn as one piece of furniture, behind everything that stands in front of it.
/// </summary>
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
            pillow.OnSnappedEvent += UpdateLayer;
            pillow.OnUnsnappedEvent += UpdateLayer;
        }
        UpdateLayer();
    }

    private void UpdateLayer() =>
        Get<Sprite>()?.Layer = pillows.Exists(static pillow => pillow.HasSnappables)
            ? World.ForegroundSortingLayer
            : World.StaticBGSortingLayer;
}
