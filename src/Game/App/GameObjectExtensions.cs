using Engine.Objects;

namespace Game.App;

/// <summary>Shorthands for scene objects.</summary>
public static class GameObjectExtensions
{
    /// <summary>The object's component of this kind; one that has none gets one.</summary>
    public static T GetOrAddComponent<T>(this SceneObject thing) where T : Component, new() => thing.Get<T>() ?? thing.Add<T>();

    /// <summary>Shows or hides what may not be there, or not any more.</summary>
    public static void Show(this SceneObject? thing, bool on) => thing.Alive()?.Active = on;
}
