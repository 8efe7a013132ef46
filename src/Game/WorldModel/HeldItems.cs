using Engine.Objects;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>Everything that stands on an object, lies in it or hangs on it.</summary>
public static class HeldItems
{
    /// <summary>Lets everything fall that an object holds, also behind closed doors. Call it before the object is removed.</summary>
    public static void DropAll(SceneObject holder)
    {
        foreach (var point in holder.AllBelow<SnapPoint>(inactiveToo: true))
            if (point.GetParentBase()?.Object == holder) point.UnsnapAll();
        foreach (var held in holder.AllBelow<Draggable>(inactiveToo: true))
        {
            // A cup on a held tray stays on the tray.
            if (held.Object == holder || (held.Object.Parent!.FindAbove<Draggable>() is { } carrier && carrier.Object != holder)) continue;
            held.Object.SetParent(null);
            held.RemoveFromContainer();
            Covers.Update(held.Object);
            if (held.Object.Active) held.Fall(); // a character that was sent home stays hidden
        }
    }
}
