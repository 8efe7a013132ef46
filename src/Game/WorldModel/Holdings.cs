using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>What stands on a thing, lies in it or hangs on it.</summary>
public static class Holdings
{
    /// <summary>Lets all of it fall, also from behind closed doors. Whoever takes a thing out of the world does this first.</summary>
    public static void Drop(SceneObject holder)
    {
        foreach (var point in holder.AllBelow<SnapPoint>(inactiveToo: true))
            if (point.GetParentBase()?.Object == holder) point.UnsnapAll();
        foreach (var held in holder.AllBelow<Draggable>(inactiveToo: true))
        {
            // A cup on a tray stays there.
            if (held.Object == holder || held.Object.Parent!.FindAbove<Draggable>() is { } carrier && carrier.Object != holder) continue;
            held.Object.SetParent(null);
            held.RemoveFromContainer();
            Covers.Update(held.Object);
            held.Fall();
        }
    }
}
