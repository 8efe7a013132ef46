using Engine.Objects;

namespace Engine.Interface;

/// <summary>Finds who listens to the pointer, and tells them. What is switched off hears nothing.</summary>
internal static class Listeners
{
    /// <summary>The nearest object, itself or above, that has a listener of a kind.</summary>
    public static SceneObject? FindAbove<T>(SceneObject? from) where T : class
    {
        for (var at = from; at is not null; at = at.Parent)
        {
            foreach (var component in at.Components)
                if (component is T && component.IsActiveAndEnabled) return at;
        }
        return null;
    }

    /// <summary>Who follows a finger that moves on: a list that can't go where it pulls leaves it to the one around it.</summary>
    public static SceneObject? FindForDrag(SceneObject? from, Press press)
    {
        var found = FindAbove<IDrag>(from);
        while (found?.Get<ScrollView>() is { } view && !view.CanFollow(press)) found = FindAbove<IDrag>(found.Parent);
        return found;
    }

    public static void Tell<T>(SceneObject? thing, Press press, Action<T, Press> tell) where T : class
    {
        if (thing is not { IsActive: true }) return;
        for (var i = 0; i < thing.Components.Count; i++)
        {
            if (thing.Components[i] is not T listener || thing.Components[i] is not { IsActiveAndEnabled: true } component) continue;
            try { tell(listener, press); }
            catch (Exception failure) { Log.Failure(component.Path, failure); }
        }
    }
}
