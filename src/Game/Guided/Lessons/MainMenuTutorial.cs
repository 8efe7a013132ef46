using Engine.Objects;
using Game.Guided.Talking;
using Game.UserScenes;

namespace Game.Guided.Lessons;

/// <summary>On the map: how a scene of one's own begins, and later how it is shown to others. It only points.</summary>
public sealed class MainMenuTutorial : Lesson
{
    [Setup] private List<Tutorial> listOfTutorials = [];

    private readonly Dictionary<Instances, TutorialData> tutorialMap = [];

    /// <summary>What can be pointed at.</summary>
    public enum Instances { createScene = 0, confirmScene = 1, uploadScene = 2 }

    protected override void OnCreated()
    {
        foreach (var one in listOfTutorials) tutorialMap.Add(one.instance, one.tutorialData);
    }

    protected override IEnumerable<Step> Plan() =>
        base.Tutorial == TutorialManager.Tutorials.ThirdPlay ? [Show(Instances.uploadScene)] : [Show(Instances.createScene), Show(Instances.confirmScene)];

    protected override void Listen(bool on)
    {
        base.Listen(on);
        DIYSceneMenuButton.OnUploadButtonPressedEvent -= EndThirdInstanceTutorial;
        if (on && base.Tutorial == TutorialManager.Tutorials.ThirdPlay) DIYSceneMenuButton.OnUploadButtonPressedEvent += EndThirdInstanceTutorial;
    }

    private Step Show(Instances instance)
    {
        var data = tutorialMap[instance];
        return new Step { says = data.tutorialMessage, way = data.way, until = Until.Pressed, isHint = true };
    }

    /// <summary>Any scene will do, not only the one that was pointed at.</summary>
    private void EndThirdInstanceTutorial() => GoOn();

    public new sealed class Tutorial
    {
        [Setup] public Instances instance { get; private set; }
        [Setup] public TutorialData tutorialData { get; private set; } = null!;
    }

    /// <summary>Names of the buttons that lead there, and what is said before.</summary>
    public sealed class TutorialData
    {
        [Setup] public Dialogue? tutorialMessage { get; private set; }
        [Setup] public List<string> way { get; private set; } = [];
    }
}
