using Engine.Animation;
using Engine.Objects;

namespace Game.Guided;

/// <summary>Shows a button that waits to be pressed: it bobs, and a dot lies on it. Nothing else is locked meanwhile.</summary>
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

    /// <summary>Only the dot: something new waits behind it.</summary>
    public static void ShowDot(this SceneObject? button, bool on) => button?.Get<TutorialHighLighter>()?.SetNotificationDotActive(on);

    private static void Show(SceneObject button, bool on)
    {
        button.ShowDot(on);
        button.FindBelow<Animator>()?.SetTrigger(on ? PulseTrigger : IdleTrigger);
    }
}
