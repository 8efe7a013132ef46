/*
 * Cycles through the messages on the object's label from the moment it is enabled, each for
 * textTransitionTime seconds, until StopAnimating is called.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows several messages in turn on a label.</summary>
public sealed class AnimatingText : Component
{
    [Setup] private List<string> texts = [];
    [Setup] private List<string> androidSpecificTexts = [];
    [Setup] private float textTransitionTime = 2;

    private Routine? animationRoutine;

    protected override void OnEnabled() => StartAnimating();

    [Operation]
    public void StartAnimating()
    {
        if (Get<Label>() is not { } label) return;
        label.MinSize = null; // otherwise the font size would change with each message
        // Without this, a second call would leave two routines writing to the same label.
        StopAnimating();
        animationRoutine = StartRoutine(ShowTexts(label, [.. texts, .. androidSpecificTexts]));
    }

    [Operation]
    public void StopAnimating() => StopRoutine(animationRoutine);

    private IEnumerator<Wait> ShowTexts(Label label, string[] messages)
    {
        yield return Wait.Frame;
        label.Text = "";
        // The index wraps, 0, 1, 2, 0 for three messages; with none, the loop ends before the
        // remainder could divide by zero.
        for (var i = 0; messages.Length > 0; i = (i + 1) % messages.Length)
        {
            label.Text = messages[i];
            yield return Wait.Seconds(textTransitionTime);
        }
    }
}
