using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>On a thing in the room that leads to a view of its own.</summary>
public sealed class FullScreenTrigger : Component
{
    [Setup] private SceneObject interactionPrefab = null!;

    public FullScreenInteraction? SpawnedInteraction { get; private set; }

    // It has to be there before anybody starts, since others make it ready then.
    protected override void OnCreated() => SpawnedInteraction = interactionPrefab.Copy().Get<FullScreenInteraction>();

    protected override void OnDestroyed() => SpawnedInteraction.Alive()?.Object.Destroy();

    [Operation]
    public void Show()
    {
        if (SpawnedInteraction.Alive() is { } view) FullScreenInteractionCoordinator.Show(view);
    }
}
