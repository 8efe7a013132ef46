using Engine.Objects;

namespace Game.App;

/// <summary>Extension methods for scene objects.</summary>
public static class GameObjectExtensions
{
    /// <summary>Returns the object's component of this type, and adds it if there is none.</summary>
    public static T GetOrAddComponent<T>(this SceneObject thing) where T : Component, new() => thing.Get<T>() ?? thing.Add<T>();

    /// <summary>Shows or hides an object. Does nothing if it is null or destroyed.</summary>
    public static void Show(this SceneObject? thing, bool on) => thing.Alive()?.Active = on;
}
