using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Does what content wired up when the player leaves the scene.</summary>
public sealed class SceneLoadListener : Component
{
    [Setup] private CallList onSceneLoad = [];

    protected override void OnEnabled() => SceneLoadDelegate.OnSceneLoadEvent += onSceneLoad.Invoke;

    protected override void OnDisabled() => SceneLoadDelegate.OnSceneLoadEvent -= onSceneLoad.Invoke;
}
