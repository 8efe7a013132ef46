/*
 * Teaches drawing by the easel in four steps, each with its own dialogue. Plan lists them; the
 * second and third wait for the paper and the colors button to be pressed. Prepare sets up the
 * scene for the step at hand, and Leave hides the drawing and both buttons again.
 */
using Engine.Animation;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Behaviours.Reactions;
using Game.Guided.Talking;

namespace Game.Guided.Lessons;

/// <summary>By the easel: the player fetches paper and crayons, and sees a drawing come about such as children make. Real ones can be photographed.</summary>
public sealed class OutdoorDIYIntroduction : Lesson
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
    [Setup] private SceneObject? cameraButton; // where a photo of a real drawing begins

    protected override IEnumerable<Step> Plan() =>
    [
        new Step { says = firstDialogue },
        new Step { says = secondDialogue, target = paperButton.Object, until = Until.Pressed },
        new Step { says = thirdDialogue, target = colorsButton.Object, until = Until.Pressed },
        new Step { says = fourthDialogue, target = cameraButton },
    ];

    protected override void Prepare(Step step)
    {
        base.Prepare(step);
        // Steps are told apart by their dialogue, so the four fields must hold different ones. The
        // drawing is hidden in the first step only, and each button shows only in its own.
        drawing.Active = step.says != firstDialogue;
        paperButton.Object.Active = step.says == secondDialogue;
        colorsButton.Object.Active = step.says == thirdDialogue;
        if (step.says == thirdDialogue) drawingAnimator.SetTrigger(colorsTrigger);
        if (step.says == fourthDialogue) drawingAnimator.SetTrigger(drawingTrigger);
    }

    protected override void OnLearned() => Manager?.TutorialEnded(Tutorial, CustomEventType.None);

    protected override void Leave()
    {
        // The lesson may be left at any step, so whatever Prepare has shown is hidden here.
        drawing.Show(false);
        paperButton.Object.Show(false);
        colorsButton.Object.Show(false);
        base.Leave();
    }
}
