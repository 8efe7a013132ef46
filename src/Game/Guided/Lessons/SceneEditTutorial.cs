using Engine.Objects;
using Game.UserScenes;

namespace Game.Guided.Lessons;

/// <summary>Shows what can be done with a piece of furniture while it is placed, with the real buttons. Whoever puts it down has heard enough.</summary>
public sealed class SceneEditTutorial : Lesson
{
    private const float Moment = 0.3f; // the last press of the lesson puts it down as well

    [Setup] private StaticObjectPlacer sceneEditor = null!;

    protected override IEnumerator<Wait> Introduce()
    {
        StartRoutine(EndWithPiece());
        yield break;
    }

    private IEnumerator<Wait> EndWithPiece()
    {
        yield return Wait.While(() => sceneEditor.CurrentObject.Alive() is not null);
        yield return Wait.Seconds(Moment);
        if (IsRunning) Manager?.CancelTutorial();
    }
}
