/*
 * Leads through four spoken steps linked by callbacks. Plan supplies only the first step; the
 * method in its "then" prepares the drawing and buttons and passes the next step to Continue, and
 * so on. Pressing the paper button leads to the colors, and pressing the colors button leads to
 * the finished drawing. Only the button that is currently needed is active.
 */
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Guided;
using Game.Guided.Talking;

namespace Game.PlaceTutorials;

/// <summary>Shows at the easel how a drawing is made with paper and crayons. Real drawings can be photographed.</summary>
public sealed class OutdoorDIYIntroduction : StepByStepTutorial
{
    [Setup] private Dialogue firstDialogue = null!;
    [Setup] private Dialogue secondDialogue = null!;
    [Setup] private Dialogue thirdDialogue = null!;
    [Setup] private Dialogue fourthDialogue = null!;
    [Setup] private SceneObject drawing = null!;
    [Setup] private Animator drawingAnimator = null!;
    [Setup] private string colorsTrigger = "";
    [Setup] private string drawingTrigger = "";
    [Setup] private Button paperButton = null!;
    [Setup] private Button colorsButton = null!;
    [Setup] private SceneObject? cameraButton; // for photos of real drawings

    protected override IEnumerable<Step> Plan() => [new Step { says = firstDialogue, then = ShowGetPaperInstructions }];

    protected override void OnFinished() => Manager?.TutorialEnded(Tutorial, CustomEventType.None);

    /// <summary>
    /// Hides all three objects whichever step was reached, because a step's button is otherwise
    /// only hidden by the step after it.
    /// </summary>
    protected override void CleanUp()
    {
        drawing.Show(false);
        paperButton.Object.Show(false);
        colorsButton.Object.Show(false);
        base.CleanUp();
    }

    private void ShowGetPaperInstructions()
    {
        // The drawing is activated here, before the later steps set triggers on its animator.
        drawing.Active = true;
        paperButton.Object.Active = true;
        Continue(new Step { says = secondDialogue, target = paperButton.Object, until = Until.Pressed, then = ShowGetColorsInstructions });
    }

    private void ShowGetColorsInstructions()
    {
        drawingAnimator.SetTrigger(colorsTrigger);
        paperButton.Object.Active = false;
        colorsButton.Object.Active = true;
        Continue(new Step { says = thirdDialogue, target = colorsButton.Object, until = Until.Pressed, then = ShowDrawing });
    }

    private void ShowDrawing()
    {
        drawingAnimator.SetTrigger(drawingTrigger);
        colorsButton.Object.Active = false;
        // The last step: without a "then", no further step follows. The target is optional, so the
        // dialogue can also be given without a camera button.
        Continue(new Step { says = fourthDialogue, target = cameraButton });
    }
}
