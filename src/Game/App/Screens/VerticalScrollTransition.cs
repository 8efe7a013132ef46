/*
 * Coroutines move an overlay between its resting position, the origin, and a hidden position below
 * the canvas. Enabling the component dismisses the overlay and hides it at once. Showing makes it
 * visible before it slides up, and dismissing runs the interactions first, slides down and only
 * then dismisses it, so that the movement can be seen.
 */
using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Slides an overlay in from below the screen, and out again before it is dismissed.</summary>
public sealed class VerticalScrollTransition : Component
{
    private const float Margin = 1000;

    private static readonly Vector2 Hidden = new(0, -(Canvas.Height + Margin));

    [Setup] private float transitionTime = 1;
    [Setup] private Trellum.UI.Overlay overlay = null!;
    [Setup] private InteractionList beforeDismissEvent = new();

    protected override void OnEnabled()
    {
        overlay.Dismiss();
        FlatPosition = Hidden;
    }

    [Operation]
    public void Show()
    {
        // Ends a slide that is still running, which would otherwise set the position in the same
        // frames. An interrupted slide down doesn't reach its dismissal either.
        StopAllRoutines();
        StartRoutine(SlideUp());
    }

    /// <summary>Shows the overlay without animation.</summary>
    [Operation]
    public void HardShow()
    {
        StopAllRoutines();
        overlay.Show();
        FlatPosition = default;
    }

    [Operation]
    public void Dismiss()
    {
        StopAllRoutines();
        StartRoutine(SlideDown());
    }

    private Vector2 FlatPosition
    {
        set => Frame.Of(Object).Position = value;
    }

    private IEnumerator<Wait> SlideUp()
    {
        overlay.Show();
        yield return StartRoutine(Slide(Hidden, default));
    }

    private IEnumerator<Wait> SlideDown()
    {
        beforeDismissEvent.InvokeAll();
        yield return StartRoutine(Slide(default, Hidden));
        overlay.Dismiss();
    }

    private IEnumerator<Wait> Slide(Vector2 from, Vector2 to)
    {
        // With a time of 0 the loop is skipped, so nothing is divided by zero and the overlay
        // jumps to its end.
        for (var elapsed = Time.Delta; elapsed < transitionTime; elapsed += Time.Delta)
        {
            FlatPosition = Vector2.Lerp(from, to, elapsed / transitionTime);
            yield return Wait.Frame;
        }
        // The loop stops before the fraction reaches 1, so the exact end is set here.
        FlatPosition = to;
    }
}
