using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.Lessons;

/// <summary>Shows the button with which things are moved again, and then what to do with it.</summary>
public sealed class ShowEditSceneTutorial : Lesson
{
    [Setup] private Dialogue tutorialMessage = null!;
    [Setup] private Dialogue secondMessage = null!;
    [Setup] private Button editSceneButton = null!;

    protected override IEnumerable<Step> Plan() => [new Step { says = tutorialMessage, target = editSceneButton.Object, until = Until.Pressed }, new Step { says = secondMessage }];
}
