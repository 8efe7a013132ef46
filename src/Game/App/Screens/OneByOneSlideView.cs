/*
 * Starts again at the first slide each time it is enabled. The next button and the operations go
 * through SlideTo, which swaps the current slide for another and remembers its index.
 */
using Engine;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Shows pages one after another, with a button that leads to the next one.</summary>
public sealed class OneByOneSlideView : Component
{
    [Setup] private List<Slide> slides = [];
    [Setup] private Button? NextButton { get; set; }

    private int currentSlide;

    protected override void OnEnabled()
    {
        currentSlide = 0;
        foreach (var slide in slides) slide.DismissSlide();
        if (NextButton is not null)
        {
            NextButton.Object.Active = true;
            // Without this, each enabling would add another handler, and one click could skip
            // slides.
            NextButton.RemoveListeners();
            NextButton.OnClick += GoToNextSlide;
        }
        SlideTo(0);
    }

    [Operation]
    public void SlideTo(int index)
    {
        // With an empty list even index 0 is rejected, so enabling logs the error.
        if (index < 0 || index >= slides.Count)
        {
            Log.Error("Couldn't Find the requested Slide");
            return;
        }
        // Dismissing comes first, so that the slide ends up shown if the index is already the
        // current one, as in OnEnabled.
        slides[currentSlide].DismissSlide();
        currentSlide = index;
        slides[index].ShowSlide();
        if (NextButton is not null && index == slides.Count - 1) NextButton.Object.Active = false;
    }

    [Operation]
    public void GoToNextSlide()
    {
        if (currentSlide < slides.Count - 1) SlideTo(currentSlide + 1);
    }

    [Operation]
    public void GoToLastSlide() => SlideTo(slides.Count - 1);
}
