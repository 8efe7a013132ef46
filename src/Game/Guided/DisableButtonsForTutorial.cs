/*
 * Sets the listed objects active or inactive by whether the tutorial is finished, on creation and
 * at each call of DisableObjects, which can therefore also show them again.
 */
using Engine.Objects;
using Game.App.Storing;

namespace Game.Guided;

/// <summary>Hides objects until a tutorial has been completed.</summary>
public sealed class DisableButtonsForTutorial : Component
{
    [Setup] private List<SceneObject> objectsToHide = [];
    [Setup] private TutorialManager.Tutorials tutorial;

    protected override void OnCreated() => DisableObjects();

    [Operation]
    public void DisableObjects()
    {
        var isCompleted = TutorialSerializer.HasFinishedTutorial(tutorial);
        objectsToHide.RemoveDestroyed();
        foreach (var part in objectsToHide) part.Active = isCompleted;
    }
}
