using Engine.Objects;

namespace Game.Guided.FirstLessons;

/// <summary>What is only to be seen the first time.</summary>
public sealed class FtueVisualsManager : Component
{
    [Setup] private List<SceneObject> objectsToDisable = [];

    [Operation]
    public void DisableGameObjects() => SetGameObjectsActiveState(false);

    public void SetGameObjectsActiveState(bool on)
    {
        objectsToDisable.RemoveGone();
        foreach (var part in objectsToDisable) part.Active = on;
    }
}
