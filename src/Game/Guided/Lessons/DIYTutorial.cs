using Engine.Objects;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Guided.Talking;

namespace Game.Guided.Lessons;

/// <summary>Teaches to make something: the guides tell what is missing, show the way to it step by step, and go on with what the player has made.</summary>
public class DIYTutorial : Lesson
{
    [Setup] private Dialogue introductionDialogues = null!;
    [Setup] private SceneObject? spawnPosition;

    protected override IEnumerator<Wait> Introduce()
    {
        if (Tutorial == TutorialManager.Tutorials.Outline) TutorialManager.currentTutorial = Tutorial; // the finder shows the outline of a person
        return Say(introductionDialogues);
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        ObjectCreator.OnObjectSpawnedEvent -= OnMade;
        V3B.OnCharacterSpawnedEvent -= OnMade;
        if (!on) return;
        ObjectCreator.OnObjectSpawnedEvent += OnMade;
        V3B.OnCharacterSpawnedEvent += OnMade;
    }

    /// <summary>It falls where nothing hides it.</summary>
    private void OnMade(SceneObject thing)
    {
        if (spawnPosition.Alive() is { } place) thing.Position = place.Position;
        GoOnWith(thing);
    }
}
