using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>The buttons of the finder: its shutter, and its way back, which differs with whoever opened it.</summary>
public sealed class ARScreenCameraHandler : Component
{
    private const int EndUserSize = 532;
    private const int Border = (EndUserSize - 512) / 2; // the corners are never hit exactly

    [Setup] private ARCamera arCam = null!;
    [Setup] private Button dismissButton = null!;
    [Setup] private InteractionList normalDismissEvents = new();
    [Setup] private InteractionList characterEditDismissEvents = new();
    [Setup] private InteractionList characterAnimationDismissEvents = new();
    [Setup] private List<Component> ARComponents = [];
    [Setup] private BilinearInterpolation? biLerp;

    /// <summary>The device knows what its camera sees: a photo is what lies between four corners.</summary>
    public bool isARSupported { get; private set; }

    protected override void OnEnabled() => RegisterNormalDismissEvent();

    protected override void OnDisabled() => RemoveDismissButtonListeners();

    [Operation]
    public void SetARSupported(bool value) => isARSupported = value;

    /// <summary>The shutter.</summary>
    [Operation]
    public void TakePicture()
    {
        if (!isARSupported || biLerp is null) arCam.TakePicture();
        else if (arCam.Seen is { } seen) arCam.TakeARScreenPicture(ImageProcessor.CropReduceTexture(biLerp.DoBiLerp(new PixelSheet(seen), EndUserSize, EndUserSize), Border).ToPicture());
    }

    [Operation]
    public void DismissCamera() => arCam.ResetMainCamera();

    [Operation]
    public void RegisterNormalDismissEvent() => dismissButton.OnClick += normalDismissEvents.InvokeAll;

    [Operation]
    public void RegisterCharacterEditorDismissEvent() => dismissButton.OnClick += characterEditDismissEvents.InvokeAll;

    [Operation]
    public void RegisterCharacterAnimationEditorDismissEvent()
    {
        dismissButton.OnClick += characterAnimationDismissEvents.InvokeAll;
        RegisterCharacterEditorDismissEvent();
    }

    [Operation]
    public void RemoveDismissButtonListeners() => dismissButton.RemoveListeners();

    [Operation]
    public void EnableARComponents() => ARComponents.ForEach(static part => part.Enabled = true);

    [Operation]
    public void DisableARComponents() => ARComponents.ForEach(static part => part.Enabled = false);
}
