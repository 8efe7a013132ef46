/*
 * Animates dots in a label, or hides the label if ignoreThisText is set, between StartLoading and
 * StopLoading. StartLoading remembers the label's text and sizes and only sets a flag; the next
 * OnFrame acts on it. In dots mode, StopLoading ends the routine and puts the remembered values
 * back.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Replaces a label's text by animated dots while something loads.</summary>
public sealed class LoadingText : Component
{
    [Setup] private float fontSize = 50;
    [Setup] private int loadingSize = 4;
    [Setup] private float dottedAnimationWaitTime = 0.4f;
    [Setup] private bool ignoreThisText;

    private Label? dottedAnimations;
    private string startingText = "";
    private float startingFontSize;
    private float? startingAutoSize; // null if the text has a fixed size
    private bool shouldStartLoading;
    private bool isAnimating;
    private Routine? dotsRoutine;

    protected override void OnCreated()
    {
        dottedAnimations = Get<Label>();
        startingText = dottedAnimations?.Text ?? "";
    }

    protected override void OnFrame()
    {
        if (!shouldStartLoading || dottedAnimations is null) return;
        shouldStartLoading = false;
        isAnimating = true;
        if (ignoreThisText) dottedAnimations.Enabled = false;
        else dotsRoutine = StartRoutine(AddDots(dottedAnimations));
    }

    protected override void OnDisabled()
    {
        if (isAnimating) StopLoading();
    }

    [Operation]
    public void StartLoading()
    {
        // A second start is ignored, since it would remember the dots as the label's own text.
        if (dottedAnimations is null || isAnimating || shouldStartLoading) return;
        startingText = dottedAnimations.Text;
        startingFontSize = dottedAnimations.Size;
        startingAutoSize = dottedAnimations.MinSize;
        // Turns automatic sizing off, so that the size set for the dots applies.
        dottedAnimations.MinSize = null;
        shouldStartLoading = true;
    }

    [Operation]
    public void StopLoading()
    {
        if (dottedAnimations is null) return;
        // The routine must end before the text is restored, or it would go on adding dots to it.
        StopRoutine(dotsRoutine);
        isAnimating = false;
        shouldStartLoading = false;
        dottedAnimations.Enabled = true;
        if (ignoreThisText) return;
        dottedAnimations.Text = startingText;
        dottedAnimations.Size = startingFontSize;
        dottedAnimations.MinSize = startingAutoSize;
    }

    private IEnumerator<Wait> AddDots(Label field)
    {
        yield return Wait.Frame;
        field.Text = "";
        field.Size = fontSize;
        while (true)
        {
            // With a loadingSize of 4 the text grows from one dot to four and starts again at one,
            // a cycle of 1.6 seconds at the default wait. With 1 or less, a single dot stays.
            field.Text = field.Text.Length >= Math.Max(1, loadingSize) ? "." : field.Text + ".";
            yield return Wait.Seconds(dottedAnimationWaitTime);
        }
    }
}
