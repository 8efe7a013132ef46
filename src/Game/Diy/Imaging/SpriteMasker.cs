using System.Diagnostics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.Imaging;

/// <summary>The screen on which a photo is edited: the background is removed, and sliders adjust the result.</summary>
public class SpriteMasker : Component
{
    private const float DefaultRange = 0.25f;
    private const float DefaultBrightness = 0.1f;
    private const double MessageThreshold = 0.2; // seconds; if the last update took longer, a message is shown

    [Setup] protected Overlay cameraOutputOverlay = null!;
    [Setup] protected Image image = null!;
    [Setup] protected Button confirmButton = null!;
    [Setup] protected Button closeButton = null!;
    [Setup] private ARCamera arCamera = null!;
    [Setup] private string title = "";
    [Setup] private Slider? rangeSlider; // without it, the background isn't removed
    [Setup] private Slider brightnessSlider = null!;
    [Setup] private SceneObject? rangeInfo;
    [Setup] private SceneObject? brightnessInfo;
    [Setup] private PointerRelay? rangeEventTrigger;
    [Setup] private PointerRelay? brightnessEventTrigger;
    [Setup] private Overlay? pleaseWaitOverlay;

    private Picture? cameraTexture;
    private PixelBuffer? photo;
    private Routine? updateImageCoroutine;
    private bool isProcessingImage;
    private bool isHandedOver;
    private float lastUpdatedRangeValue;
    private float lastUpdatedBrightnessValue;
    private (float Range, float Brightness) appliedSettings; // the slider values with which the picture was made
    private double lastUpdateDuration;

    /// <summary>Raised when the player confirms the picture. The listener owns it.</summary>
    public event Action<Picture>? onImageConfirmedEvent;

    /// <summary>Whether there is a photo on the screen.</summary>
    public bool HasPhoto => photo is not null;

    /// <summary>The subject of the next photo.</summary>
    public PhotoSubject Subject { get; set; }

    protected ARCameraHandler arCamerHandler { get; private set; } = null!;

    /// <summary>The picture that is shown. It is handed over when the player confirms it.</summary>
    protected Picture? finalTexture { get; private set; }

    /// <summary>The edited copy of the photo.</summary>
    protected PixelBuffer? WorkingCopy { get; private set; }

    /// <summary>The share of the photo that was transparent after the background was removed, from 0 to 1.</summary>
    protected float removedFactor { get; private set; }

    /// <summary>How much a colour may differ from the background's to be removed with it.</summary>
    protected float Range
    {
        get => rangeSlider?.Value ?? 0;
        set => rangeSlider?.Value = value;
    }

    private float Brightness => brightnessSlider.Value;

    protected override void OnCreated()
    {
        arCamerHandler = arCamera.Get<ARCameraHandler>()!;
        rangeEventTrigger?.Up += OnSliderValueChanged;
        brightnessEventTrigger?.Up += OnSliderValueChanged;
    }

    protected override void OnDestroyed()
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        ReleasePhoto();
    }

    /// <summary>Opens the camera. This screen receives the next photo.</summary>
    public virtual void OnCameraEnabled(bool showCameraWarning)
    {
        WaitForPhoto();
        EnableCamera(showCameraWarning);
        if (!string.IsNullOrWhiteSpace(title)) SetTitle(title);
    }

    /// <summary>Shows the camera screen behind the system's dialog in which the player chooses a picture.</summary>
    public void OnImagePicking() => arCamerHandler.TemporaryDisableARCameraForPickImage();

    public virtual void OnCameraDisabled()
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        arCamerHandler.DisableCamera();
    }

    /// <summary>Receives a photo from the camera or the album, and shows it.</summary>
    /// <param name="texture2D">Owned by this screen from now on.</param>
    /// <param name="OnRePickImage">Lets the player choose another picture.</param>
    public virtual void OnPictureTaken(Picture texture2D, bool isPickedImage, Action? OnRePickImage)
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        arCamerHandler.DisableCamera();
        ReleasePhoto();
        cameraTexture = texture2D;
        photo = new PixelBuffer(texture2D);
        confirmButton.Object.Active = true;
        SetSlidersActive(true);
        Range = DefaultRange;
        brightnessSlider.Value = DefaultBrightness;
        lastUpdatedRangeValue = Range;
        lastUpdatedBrightnessValue = Brightness;
        UpdateImage(checkRemovedFactor: true);
        confirmButton.OnClick += OnConfirm;
        cameraOutputOverlay.OnDismissedEvent += OnCameraOutputOverlayDismissed;
        cameraOutputOverlay.Show();
    }

    /// <summary>Sets the title of the camera screen.</summary>
    public void SetTitle(string text) => arCamerHandler.SetTitle(text);

    public void SetSlidersActive(bool isActive)
    {
        rangeSlider?.Object.Active = isActive;
        brightnessSlider.Object.Active = isActive;
        rangeInfo?.Active = isActive;
        brightnessInfo?.Active = isActive;
    }

    /// <summary>Shows the place's own interface, or hides it, since the screens for photos need the whole view.</summary>
    public virtual void DisplayUI(bool shouldShowUI)
    {
        if (shouldShowUI) Foreground.Leave(this);
        else Foreground.Take(this, coversWorld: true);
    }

    /// <summary>Closes the screen, and shows the place's own interface again.</summary>
    [Operation]
    public virtual void DismissOverlay()
    {
        if (cameraOutputOverlay.IsOverlayActive) cameraOutputOverlay.Dismiss();
        DisplayUI(true);
    }

    /// <summary>Stops the camera when a tutorial ends.</summary>
    public void ForceCloseTutorial() => arCamerHandler.OnDisabledFromTutorial();

    [Operation]
    public void UpdateImage() => UpdateImage(checkRemovedFactor: false);

    protected virtual void EnableCamera(bool showCameraWarning)
    {
        arCamerHandler.Subject = Subject;
        arCamerHandler.EnableCamera(showCameraWarning);
    }

    /// <summary>Makes the picture from the photo, with the current slider values.</summary>
    /// <param name="checkRemovedFactor">Whether to ask the player if hardly anything is left.</param>
    protected virtual void UpdateImage(bool checkRemovedFactor) => ProcessPhoto();

    /// <summary>Updates the picture after a slider was released.</summary>
    protected virtual IEnumerator<Wait> UpdateImage_Coroutine()
    {
        isProcessingImage = true;
        confirmButton.Interactable = false;
        closeButton.Interactable = false;
        try
        {
            if (lastUpdateDuration > MessageThreshold && pleaseWaitOverlay is not null)
            {
                pleaseWaitOverlay.Show();
                yield return Wait.Frame;
            }
            var start = Stopwatch.GetTimestamp();
            ProcessPhoto();
            lastUpdateDuration = Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        finally
        {
            isProcessingImage = false;
            if (pleaseWaitOverlay is { IsOverlayActive: true }) pleaseWaitOverlay.Dismiss();
            closeButton.Interactable = true;
            UpdateConfirmButton();
        }
    }

    /// <summary>Passes the picture that the player has confirmed to the listeners, which own it from then on.</summary>
    protected virtual void OnConfirm()
    {
        if (isHandedOver || appliedSettings != (Range, Brightness)) UpdateImage(checkRemovedFactor: false);
        isHandedOver = true;
        onImageConfirmedEvent.Raise(finalTexture!);
    }

    /// <summary>Enables the confirm button unless the picture is empty. Even then the player can close the screen.</summary>
    protected void UpdateConfirmButton()
    {
        var isEmpty = WorkingCopy is { IsClear: true };
        confirmButton.Interactable = !isEmpty;
        if (isEmpty) closeButton.Interactable = true;
    }

    /// <summary>Disables the sliders while one of them is animated.</summary>
    protected void OnAutoAdjustAnimationStart() => SetSlidersEnabled(false);

    protected void OnAutoAdjustAnimationFinished() => SetSlidersEnabled(true);

    /// <summary>Starts again from the original photo, and removes the background.</summary>
    protected virtual void RemoveBackground()
    {
        ResetWorkingCopy();
        removedFactor = ImageProcessor.RemoveBG(WorkingCopy!, Range, canHaveTransparentBorder: true);
    }

    /// <summary>Runs the steps after the background was removed.</summary>
    protected virtual void ContinueProcessing()
    {
        Brighten();
        ImageProcessor.AutoCrop(WorkingCopy!);
        ShowWorkingCopy();
    }

    protected void ResetWorkingCopy() => WorkingCopy = photo!.Copy();

    protected void Brighten() => ImageProcessor.FixBrightness(WorkingCopy!, Brightness);

    /// <summary>Shows the edited copy. A picture that was handed over is replaced, any other is updated in place.</summary>
    protected void ShowWorkingCopy()
    {
        var copy = WorkingCopy!;
        if (finalTexture.Alive() is { } current && !isHandedOver) current.SetPixels(copy.Width, copy.Height, copy.Pixels);
        else finalTexture = copy.ToPicture();
        isHandedOver = false;
        appliedSettings = (Range, Brightness);
        image.Picture = finalTexture;
    }

    protected void WaitForPhoto()
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        arCamera.onSnapEvent += OnPictureTaken;
    }

    private void ProcessPhoto()
    {
        RemoveBackground();
        ContinueProcessing();
    }

    private void OnSliderValueChanged(Press press)
    {
        if (!HasPhoto || (Range == lastUpdatedRangeValue && Brightness == lastUpdatedBrightnessValue)) return;
        if (isProcessingImage)
        {
            Range = lastUpdatedRangeValue;
            brightnessSlider.Value = lastUpdatedBrightnessValue;
            return;
        }
        lastUpdatedRangeValue = Range;
        lastUpdatedBrightnessValue = Brightness;
        StopRoutine(updateImageCoroutine);
        updateImageCoroutine = StartRoutine(UpdateImage_Coroutine());
    }

    private void SetSlidersEnabled(bool isOn)
    {
        rangeSlider?.Interactable = isOn;
        brightnessSlider.Interactable = isOn;
        rangeEventTrigger?.Enabled = isOn;
        brightnessEventTrigger?.Enabled = isOn;
    }

    private void OnCameraOutputOverlayDismissed()
    {
        SetSlidersActive(false);
        ReleasePhoto();
    }

    private void ReleasePhoto()
    {
        cameraOutputOverlay.OnDismissedEvent -= OnCameraOutputOverlayDismissed;
        confirmButton.OnClick -= OnConfirm;
        StopAllRoutines();
        if (!image.IsDestroyed) image.Picture = null;
        if (!isHandedOver) finalTexture.Alive()?.Destroy();
        cameraTexture.Alive()?.Destroy();
        finalTexture = null;
        cameraTexture = null;
        photo = null;
        WorkingCopy = null;
        isHandedOver = false;
    }
}
