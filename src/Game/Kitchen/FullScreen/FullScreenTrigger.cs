using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>Creates the full-screen view that belongs to an object in the room, and shows it.</summary>
public sealed class FullScreenTrigger : Component
{
    [Setup] private SceneObject interactionPrefab = null!;

    public FullScreenInteraction? SpawnedInteraction { get; private set; }

    // Created early, because other components set up the view in OnStarted.
    protected override void OnCreated() => SpawnedInteraction = interactionPrefab.Copy().Get<FullScreenInteraction>();

    protected override void OnDestroyed() => SpawnedInteraction.Alive()?.Object.Destroy();

    [Operation]
    public void Show()
    {
        if (SpawnedInteraction.Alive() is { } view) FullScreenInteractionCoordinator.Show(view);
    }
}
