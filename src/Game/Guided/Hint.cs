using Engine.Animation;
using Engine.Objects;

namespace Game.Guided;

/// <summary>Highlights a button with an animation and a dot. Everything else can still be used.</summary>
internal static class Hint
{
    private const string PulseTrigger = "pulse";
    private const string IdleTrigger = "idle";

    public static void StartHint(this SceneObject button)
    {
        button.Active = true;
        Show(button, true);
    }

    public static void EndHint(this SceneObject button) => Show(button, false);

    /// <summary>Shows or hides only the dot, which stands for something new.</summary>
    public static void ShowDot(this SceneObject? button, bool isVisible) =>
        button?.Get<TutorialHighLighter>()?.SetNotificationDotActive(isVisible);

    private static void Show(SceneObject button, bool isVisible)
    {
        button.ShowDot(isVisible);
        button.FindBelow<Animator>()?.SetTrigger(isVisible ? PulseTrigger : IdleTrigger);
    }
}
