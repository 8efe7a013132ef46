/*
 * Gives the base class two steps to run: one highlights a button until it is pressed, the next
 * only speaks.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Guided.Talking;

namespace Game.PlaceTutorials;

/// <summary>Explains the button with which items can be arranged again.</summary>
public sealed class ShowEditSceneTutorial : StepByStepTutorial
{
    [Setup] private Dialogue tutorialMessage = null!;
    [Setup] private Dialogue secondMessage = null!;
    [Setup] private Button editSceneButton = null!;

    /// <summary>
    /// The second step leaves until at its default, Said, so it ends with its dialogue.
    /// </summary>
    protected override IEnumerable<Step> Plan() =>
        [new Step { says = tutorialMessage, target = editSceneButton.Object, until = Until.Pressed }, new Step { says = secondMessage }];
}
