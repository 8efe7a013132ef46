using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Storing;
using Game.Guided;
using Game.Guided.Talking;
using Game.UserScenes;

namespace Game.PlaceTutorials;

/// <summary>Points at the buttons on the map that create the player's own scene, and later at the one that uploads it.</summary>
public sealed class MainMenuTutorial : StepByStepTutorial
{
    [Setup] private List<Tutorial> listOfTutorials = [];
    [Setup] private string helpFulTutorial = ""; // the path of a picture that explains how to make a scene

    private readonly Dictionary<Instances, TutorialData> tutorialMap = [];

    /// <summary>The buttons that can be highlighted.</summary>
    public enum Instances { createScene = 0, confirmScene = 1, uploadScene = 2 }

    protected override void OnCreated()
    {
        foreach (var entry in listOfTutorials) tutorialMap.Add(entry.instance, entry.tutorialData);
    }

    protected override IEnumerable<Step> Plan() =>
        [base.Tutorial == TutorialManager.Tutorials.ThirdPlay ? ThirdInstanceTutorial() : ShowAddSceneTutorial()];

    /// <summary>Shows the help on the first visit. Later there is a button for it.</summary>
    protected override IEnumerator<Wait> Introduce()
    {
        // There is no upload button if all scenes are in the gallery already, or if there is no scene.
        var targets = Plan().First().targets;
        yield return Wait.Until(() => targets.Exists(path => Find(path) is not null));
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.CreateMenuFirstTimeInteraction)) yield break;
        ShowHelp(true);
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.CreateMenuFirstTimeInteraction);
    }

    /// <summary>Ignores buttons behind an open dialog, which has to be answered first.</summary>
    protected override SceneObject? Find(string path) =>
        base.Find(path) is { } part && (IDialog.FindTopmost()?.Panel is not { } panel || part.IsBelow(panel.Object)) ? part : null;

    protected override void CleanUp()
    {
        ShowHelp(false);
        base.CleanUp();
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        DIYSceneMenuButton.OnUploadButtonPressedEvent -= EndThirdInstanceTutorial;
        if (on && base.Tutorial == TutorialManager.Tutorials.ThirdPlay)
            DIYSceneMenuButton.OnUploadButtonPressedEvent += EndThirdInstanceTutorial;
    }

    private void ShowHelp(bool on)
    {
        if (helpFulTutorial.Split('/', 2) is [var page, var picture]) Scenes.Named(page)?.Child(picture).Show(on);
    }

    private Step ShowAddSceneTutorial() => Show(Instances.createScene, ShowAddSceneNameTutorial);

    private void ShowAddSceneNameTutorial() => Continue(Show(Instances.confirmScene));

    private Step ThirdInstanceTutorial() => Show(Instances.uploadScene);

    private Step Show(Instances instance, Action? then = null)
    {
        var data = tutorialMap[instance];
        return new Step { says = data.tutorialMessage, targets = data.targets, until = Until.Pressed, isHint = true, then = then };
    }

    /// <summary>Completes the tutorial for any scene, not only for the highlighted one.</summary>
    private void EndThirdInstanceTutorial() => CompleteStep();

    public new sealed class Tutorial
    {
        [Setup] public Instances instance { get; private set; }
        [Setup] public TutorialData tutorialData { get; private set; } = null!;
    }

    /// <summary>The message, and the names of the buttons to press.</summary>
    public sealed class TutorialData
    {
        [Setup] public Dialogue? tutorialMessage { get; private set; }
        [Setup] public List<string> targets { get; private set; } = [];
    }
}
