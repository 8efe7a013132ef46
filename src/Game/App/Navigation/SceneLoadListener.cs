using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Runs interactions from content when the player leaves the scene.</summary>
public sealed class SceneLoadListener : Component
{
    [Setup] private InteractionList onSceneLoad = new();

    protected override void OnEnabled() => SceneLoadDelegate.OnSceneLoadEvent += onSceneLoad.InvokeAll;

    protected override void OnDisabled() => SceneLoadDelegate.OnSceneLoadEvent -= onSceneLoad.InvokeAll;
}
