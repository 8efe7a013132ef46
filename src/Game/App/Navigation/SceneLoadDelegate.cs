using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Announces the object's <see cref="SceneNavigator"/>, and raises a static event when it starts to change the scene.</summary>
public sealed class SceneLoadDelegate : Component
{
    private SceneNavigator? sceneNavigator;

    public static event Action<SceneNavigator>? OnEnableEvent;

    public static event Action? OnSceneLoadEvent;

    protected override void OnCreated()
    {
        sceneNavigator = Get<SceneNavigator>();
        sceneNavigator?.OnGoingToNavigateSceneEvent += Relay;
    }

    protected override void OnEnabled()
    {
        if (sceneNavigator is not null) OnEnableEvent.Raise(sceneNavigator);
    }

    protected override void OnDestroyed() => sceneNavigator?.OnGoingToNavigateSceneEvent -= Relay;

    private static void Relay() => OnSceneLoadEvent.Raise();
}
