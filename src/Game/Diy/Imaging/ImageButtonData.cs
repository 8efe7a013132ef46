using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>A button that leads to camera or album, and says what each of them is for.</summary>
public sealed class ImageButtonData : Component
{
    [Setup] private InteractionList clickImageEvents = new();
    [Setup] private InteractionList pickImageEvents = new();
    [Setup] private Trellum.UI.Overlay? primaryOverlay;
    [Setup] private PickOrClickImageOverlay? secondaryCameraOverlay;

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
        if (secondaryCameraOverlay.Alive() is not { } choice) return;
        choice.Show();
        choice.Initialize(clickImageEvents, pickImageEvents);
    }
}
