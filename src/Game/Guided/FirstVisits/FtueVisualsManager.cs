using Engine.Objects;

namespace Game.Guided.FirstVisits;

/// <summary>Shows and hides objects that belong to the first visit.</summary>
public sealed class FtueVisualsManager : Component
{
    [Setup] private List<SceneObject> objectsToDisable = [];

    [Operation]
    public void DisableGameObjects() => SetGameObjectsActiveState(false);

    public void SetGameObjectsActiveState(bool isActive)
    {
        objectsToDisable.RemoveDestroyed();
        foreach (var part in objectsToDisable) part.Active = isActive;
    }
}
