using Engine.Objects;

namespace Engine.Interface;

/// <summary>Finds the components that handle the pointer, and calls them. Inactive and disabled ones are skipped.</summary>
internal static class PointerListeners
{
    /// <summary>Returns the nearest object, this one or one above it, that has a listener of a type; null if there is none.</summary>
    public static SceneObject? FindAbove<T>(SceneObject? from) where T : class
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            foreach (var component in at.Components)
                if (component is T && component.IsActiveAndEnabled) return at;
        }
        return null;
    }

    /// <summary>
    /// Returns the object that handles a drag. A list that can't scroll in the finger's direction leaves the drag to the list around it.
    /// </summary>
    public static SceneObject? FindForDrag(SceneObject? from, Press press)
    {
        var found = FindAbove<IDrag>(from);
        while (found?.Get<ScrollView>() is { } view && !view.CanScrollWith(press)) found = FindAbove<IDrag>(found.Parent);
        return found;
    }

    public static void Notify<T>(SceneObject? thing, Press press, Action<T, Press> invoke) where T : class
    {
        if (thing is not { IsActive: true }) return;
        for (var i = 0; i < thing.Components.Count; i++)
        {
            if (thing.Components[i] is not T listener || thing.Components[i] is not { IsActiveAndEnabled: true } component) continue;
            try { invoke(listener, press); }
            catch (Exception failure) { Log.Failure(component.Path, failure); }
        }
    }
}
