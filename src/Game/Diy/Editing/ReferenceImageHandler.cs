/*
 * Shows either one picture or a series that moveAheadButton steps through. For a series, ShowNext
 * runs once at the start and then on each click; the click after the last picture ends it and
 * calls back.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Editing;

/// <summary>Shows pictures that explain how something is made.</summary>
public sealed class ReferenceImageHandler : Component
{
    [Setup] private Image image = null!;
    [Setup] private Button moveAheadButton = null!;
    [Setup] private Label? headlineText;
    [Setup] private Label? subheadlineText;

    private IReadOnlyList<Picture> pictures = [];
    private int stepCount;
    private Action? OnReferenceEndedCallback;

    protected override void OnDestroyed() => moveAheadButton.OnClick -= ShowNext;

    /// <summary>Shows a single picture.</summary>
    public void Initialize(Picture picture, string headline)
    {
        image.Picture = picture;
        headlineText?.Text = headline;
    }

    /// <summary>Shows several pictures. A button leads to the next one.</summary>
    /// <param name="onEnded">Called after the last picture.</param>
    public void InitializeMultiReferenceImageSetup(IReadOnlyList<Picture> referencePictures, string headline, Action? onEnded)
    {
        pictures = referencePictures;
        stepCount = 0;
        OnReferenceEndedCallback = onEnded;
        headlineText?.Text = headline;
        moveAheadButton.Object.Active = true;
        // Removing the handler first keeps it from being attached twice when a series starts
        // before the last one ended; otherwise one click would skip a picture.
        moveAheadButton.OnClick -= ShowNext;
        moveAheadButton.OnClick += ShowNext;
        ShowNext();
    }

    private void ShowNext()
    {
        if (stepCount < pictures.Count)
        {
            image.Picture = pictures[stepCount++];
            // stepCount has already been raised, so the first of 3 pictures reads "Step 1 of 3".
            subheadlineText?.Text = $"Step {stepCount} of {pictures.Count}";
            return;
        }
        // The series is cleared before the callback, which can thus start another one without
        // losing it.
        moveAheadButton.OnClick -= ShowNext;
        pictures = [];
        stepCount = 0;
        OnReferenceEndedCallback.Raise();
    }
}
