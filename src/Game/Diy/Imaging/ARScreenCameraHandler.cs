/*
 * Takes photos in one of two ways and decides what the close button does. With AR support and a
 * corner component, the shutter starts a routine that straightens the area between the corners and
 * hands the result to ARCamera; otherwise ARCamera prepares the photo itself. Both ways end in
 * ARCamera's snap event. Enabling adds the normal close actions to the button, other actions are
 * added on request, and disabling removes them.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Diy.AugmentedReality;

namespace Game.Diy.Imaging;

/// <summary>Runs the camera screen's shutter and its close button, which leads back to the screen that opened it.</summary>
public sealed class ARScreenCameraHandler : Component
{
    private const int EndUserSize = 532;
    private const float CaptureDelay = 0.02f; // seconds
    /// <summary>
    /// (532 - 512) / 2 = 10 pixels, so a square of 532 keeps 512 when each side loses the border.
    /// </summary>
    private const int Border = (EndUserSize - 512) / 2; // cut off, since the corners are never located exactly

    [Setup] private ARCamera arCam = null!;
    [Setup] private Button dismissButton = null!;
    [Setup] private InteractionList normalDismissEvents = new();
    [Setup] private InteractionList characterEditDismissEvents = new();
    [Setup] private InteractionList characterAnimationDismissEvents = new();
    [Setup] private List<Component> ARComponents = [];
    [Setup] private BilinearInterpolation? biLerp;
    [Setup] private PlacementIndicator? placementIndicator;

    /// <summary>Whether the device detects floors. A photo is then what lies between four corners.</summary>
    public bool isARSupported { get; private set; }

    protected override void OnEnabled() => RegisterNormalDismissEvent();

    protected override void OnDisabled() => RemoveDismissButtonListeners();

    /// <summary>
    /// Separate from ARCamera's flag of the same name, which governs the drawing of planes and the
    /// mirroring; setting one leaves the other as it is.
    /// </summary>
    [Operation]
    public void SetARSupported(bool value) => isARSupported = value;

    [Operation]
    public void TakePicture()
    {
        if (isARSupported && biLerp is not null) StartRoutine(GetUntouchedCamera(biLerp));
        else arCam.TakePicture();
    }

    /// <summary>
    /// Raises OnCloseAlternativeEvent, so listeners of OnCloseCameraEvent don't hear of it.
    /// </summary>
    [Operation]
    public void DismissCamera() => arCam.ResetMainCamera();

    [Operation]
    public void RegisterNormalDismissEvent() => dismissButton.OnClick += normalDismissEvents.InvokeAll;

    /// <summary>
    /// Adds to the actions already on the button. To replace the normal ones,
    /// RemoveDismissButtonListeners has to run first.
    /// </summary>
    [Operation]
    public void RegisterCharacterEditorDismissEvent() => dismissButton.OnClick += characterEditDismissEvents.InvokeAll;

    /// <summary>
    /// One click then runs both the animation actions and the character editor's.
    /// </summary>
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

    /// <summary>Takes the photo from between the four corners. The outline stays still meanwhile.</summary>
    private IEnumerator<Wait> GetUntouchedCamera(BilinearInterpolation corners)
    {
        placementIndicator?.isCapturing = true;
        yield return Wait.Seconds(CaptureDelay);
        // The camera may have been switched off during the delay; then no photo is reported.
        if (arCam.CurrentPicture is not { } picture) yield break;
        var photo = ImageProcessor.CropReduceTexture(corners.DoBiLerp(new PixelBuffer(picture), EndUserSize, EndUserSize), Border);
        arCam.planesVisible = true;
        placementIndicator?.Restart();
        // Comes last, because ARCameraHandler answers the snap event by closing the camera screen.
        arCam.TakeARScreenPicture(photo.ToPicture());
    }
}
