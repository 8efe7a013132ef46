/*
 * Listens to a button's clicks from creation to destruction; a click dismisses the primary
 * overlay, then shows the secondary one and hands it both interaction lists.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Makes the button above it open the choice between camera and album, and defines what each of them does.</summary>
public sealed class ImageButtonData : Component
{
    [Setup] private InteractionList clickImageEvents = new();
    [Setup] private InteractionList pickImageEvents = new();
    [Setup] private Trellum.UI.Overlay? primaryOverlay;
    [Setup] private PickOrClickImageOverlay? secondaryCameraOverlay;

    /// <summary>
    /// Held so that OnDestroyed unsubscribes from the same button; null if none was found.
    /// </summary>
    private Button? actualButton;

    protected override void OnCreated()
    {
        actualButton = FindAbove<Button>();
        actualButton?.OnClick += InitializeSecondaryOverlay;
    }

    protected override void OnDestroyed() => actualButton?.OnClick -= InitializeSecondaryOverlay;

    [Operation]
    public void InitializeSecondaryOverlay()
    {
        primaryOverlay.Alive()?.Dismiss();
        // If the choice is unset or destroyed, nothing opens, though the primary overlay has
        // already been dismissed.
        if (secondaryCameraOverlay.Alive() is not { } choice) return;
        choice.Show();
        choice.Initialize(clickImageEvents, pickImageEvents);
    }
}
