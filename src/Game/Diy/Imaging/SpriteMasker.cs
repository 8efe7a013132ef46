using System.Diagnostics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.Imaging;

/// <summary>The screen on which a photo becomes a picture: its backdrop goes, it gets brighter, and what is left is shown as soon as a finger leaves a slider.</summary>
public class SpriteMasker : Component
{
    private const float FirstRange = 0.25f;
    private const float FirstBrightness = 0.1f;
    private const double ShortWork = 0.2; // seconds; who waits longer is told

    [Setup] protected Overlay cameraOutputOverlay = null!;
    [Setup] protected Image image = null!;
    [Setup] protected Button confirmButton = null!;
    [Setup] protected Button closeButton = null!;
    [Setup] private ARCamera arCamera = null!;
    [Setup] private string title = "";
    [Setup] private Slider? rangeSlider; // without one the backdrop stays
    [Setup] private Slider brightnessSlider = null!;
    [Setup] private SceneObject? rangeInfo;
    [Setup] private SceneObject? brightnessInfo;
    [Setup] private PointerRelay? rangeEventTrigger;
    [Setup] private PointerRelay? brightnessEventTrigger;
    [Setup] private Overlay? pleaseWaitOverlay;

    private Picture? cameraTexture;
    private PixelSheet? photo;
    private Routine? updateImageCoroutine;
    private bool isProcessingImage;
    private bool isHandedOver;
    private float lastUpdatedRangeValue;
    private float lastUpdatedBrightnessValue;
    private (float Range, float Brightness) madeWith; // how the sliders stood when the picture was made
    private double lastWork;

    /// <summary>The player likes it. The picture belongs to whoever hears this.</summary>
    public event Action<Picture>? onImageConfirmedEvent;

    /// <summary>There is a photo on the screen.</summary>
    public bool HasPhoto => photo is not null;

    /// <summary>Of the next photo.</summary>
    public PhotoSubject Subject { get; set; }

    protected ARCameraHandler arCamerHandler { get; private set; } = null!;

    /// <summary>What is shown, and handed on in the end.</summary>
    protected Picture? finalTexture { get; private set; }

    /// <summary>The photo while it is worked on.</summary>
    protected PixelSheet? WorkingCopy { get; private set; }

    /// <summary>How much of the photo was clear once its backdrop was gone, from 0 to 1.</summary>
    protected float removedFactor { get; private set; }

    /// <summary>How far a colour may be from the backdrop's and still go with it.</summary>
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
        ForgetPhoto();
    }

    /// <summary>The camera opens, and its next photo comes here.</summary>
    public virtual void OnCameraEnabled(bool showCameraWarning)
    {
        WaitForPhoto();
        EnableCamera(showCameraWarning);
        if (!string.IsNullOrWhiteSpace(title)) SetTitle(title);
    }

    /// <summary>The finder lies behind the system's own dialog while the player chooses a picture.</summary>
    public void OnImagePicking() => arCamerHandler.TemporaryDisableARCameraForPickImage();

    public virtual void OnCameraDisabled()
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        arCamerHandler.DisableCamera();
    }

    /// <summary>A photo came, from the camera or from the player's album.</summary>
    /// <param name="texture2D">Belongs to this screen from now on.</param>
    /// <param name="OnRePickImage">Lets the player choose another one.</param>
    public virtual void OnPictureTaken(Picture texture2D, bool isPickedImage, Action? OnRePickImage)
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        arCamerHandler.DisableCamera();
        ForgetPhoto();
        (cameraTexture, photo) = (texture2D, new PixelSheet(texture2D));
        confirmButton.Object.Active = true;
        SetSlidersActive(true);
        (Range, brightnessSlider.Value) = (FirstRange, FirstBrightness);
        (lastUpdatedRangeValue, lastUpdatedBrightnessValue) = (Range, Brightness);
        UpdateImage(checkRemovedFactor: true);
        confirmButton.OnClick += OnConfirm;
        cameraOutputOverlay.OnDismissedEvent += OnCameraOutputOverlayDismissed;
        cameraOutputOverlay.Show();
    }

    /// <summary>Tells what is photographed.</summary>
    public void SetTitle(string text) => arCamerHandler.SetTitle(text);

    public void SetSlidersActive(bool isActive)
    {
        rangeSlider?.Object.Active = isActive;
        brightnessSlider.Object.Active = isActive;
        rangeInfo?.Active = isActive;
        brightnessInfo?.Active = isActive;
    }

    /// <summary>Photos are taken and cut on screens that need all of the view.</summary>
    public virtual void DisplayUI(bool shouldShowUI)
    {
        if (shouldShowUI) Foreground.Leave(this);
        else Foreground.Take(this, coversWorld: true);
    }

    /// <summary>Closes the screen after somebody has taken the picture over.</summary>
    [Operation]
    public virtual void DismissOverlay()
    {
        if (cameraOutputOverlay.IsOverlayActive) cameraOutputOverlay.Dismiss();
        DisplayUI(true);
    }

    /// <summary>A lesson closes the camera.</summary>
    public void ForceCloseTutorial() => arCamerHandler.OnDisabledFromTutorial();

    [Operation]
    public void UpdateImage() => UpdateImage(checkRemovedFactor: false);

    protected virtual void EnableCamera(bool showCameraWarning)
    {
        arCamerHandler.Subject = Subject;
        arCamerHandler.EnableCamera(showCameraWarning);
    }

    /// <summary>Makes the picture out of the photo, as the sliders stand.</summary>
    /// <param name="checkRemovedFactor">Whether the player is asked if hardly anything is left.</param>
    protected virtual void UpdateImage(bool checkRemovedFactor) => CutOut();

    /// <summary>The same after a finger has left a slider.</summary>
    protected virtual IEnumerator<Wait> UpdateImage_Coroutine()
    {
        isProcessingImage = true;
        (confirmButton.Interactable, closeButton.Interactable) = (false, false);
        try
        {
            if (lastWork > ShortWork && pleaseWaitOverlay is not null)
            {
                pleaseWaitOverlay.Show();
                yield return Wait.Frame;
            }
            var start = Stopwatch.GetTimestamp();
            CutOut();
            lastWork = Stopwatch.GetElapsedTime(start).TotalSeconds;
        }
        finally
        {
            isProcessingImage = false;
            if (pleaseWaitOverlay is { IsOverlayActive: true }) pleaseWaitOverlay.Dismiss();
            closeButton.Interactable = true;
            LetConfirm();
        }
    }

    /// <summary>The player likes it as it is.</summary>
    protected virtual void OnConfirm()
    {
        if (isHandedOver || madeWith != (Range, Brightness)) UpdateImage(checkRemovedFactor: false);
        isHandedOver = true;
        onImageConfirmedEvent.Raise(finalTexture!);
    }

    /// <summary>Nothing comes of an empty sheet: whoever has cut away everything can cut less, take another photo, or leave.</summary>
    protected void LetConfirm()
    {
        var isEmpty = WorkingCopy is { IsClear: true };
        confirmButton.Interactable = !isEmpty;
        if (isEmpty) closeButton.Interactable = true;
    }

    /// <summary>While a slider moves by itself, nobody else moves one.</summary>
    protected void OnAutoAdjustAnimationStart() => SwitchSliders(false);

    protected void OnAutoAdjustAnimationFinished() => SwitchSliders(true);

    /// <summary>Begins again with the photo as it came, and takes the backdrop away.</summary>
    protected virtual void RemoveBackdrop()
    {
        BeginAnew();
        removedFactor = ImageProcessor.RemoveBG(WorkingCopy!, Range, mayLieOnClearSheet: true);
    }

    /// <summary>What follows once the backdrop is gone.</summary>
    protected virtual void ContinueProcessing()
    {
        Brighten();
        ImageProcessor.AutoCrop(WorkingCopy!);
        ShowWorkingCopy();
    }

    protected void BeginAnew() => WorkingCopy = photo!.Copy();

    protected void Brighten() => ImageProcessor.FixBrightness(WorkingCopy!, Brightness);

    /// <summary>What was handed on keeps its pixels; anything else takes the new ones.</summary>
    protected void ShowWorkingCopy()
    {
        var copy = WorkingCopy!;
        if (finalTexture.Alive() is { } shown && !isHandedOver) shown.SetPixels(copy.Width, copy.Height, copy.Pixels);
        else finalTexture = copy.ToPicture();
        (isHandedOver, madeWith) = (false, (Range, Brightness));
        image.Picture = finalTexture;
    }

    protected void WaitForPhoto()
    {
        arCamera.onSnapEvent -= OnPictureTaken;
        arCamera.onSnapEvent += OnPictureTaken;
    }

    private void CutOut()
    {
        RemoveBackdrop();
        ContinueProcessing();
    }

    private void OnSliderValueChanged(Press press)
    {
        if (!HasPhoto || (Range == lastUpdatedRangeValue && Brightness == lastUpdatedBrightnessValue)) return;
        if (isProcessingImage)
        {
            (Range, brightnessSlider.Value) = (lastUpdatedRangeValue, lastUpdatedBrightnessValue);
            return;
        }
        (lastUpdatedRangeValue, lastUpdatedBrightnessValue) = (Range, Brightness);
        StopRoutine(updateImageCoroutine);
        updateImageCoroutine = StartRoutine(UpdateImage_Coroutine());
    }

    private void SwitchSliders(bool isOn)
    {
        rangeSlider?.Interactable = isOn;
        brightnessSlider.Interactable = isOn;
        rangeEventTrigger?.Enabled = isOn;
        brightnessEventTrigger?.Enabled = isOn;
    }

    private void OnCameraOutputOverlayDismissed()
    {
        SetSlidersActive(false);
        ForgetPhoto();
    }

    private void ForgetPhoto()
    {
        cameraOutputOverlay.OnDismissedEvent -= OnCameraOutputOverlayDismissed;
        confirmButton.OnClick -= OnConfirm;
        StopAllRoutines();
        if (!image.IsGone) image.Picture = null;
        if (!isHandedOver) finalTexture.Alive()?.Destroy();
        cameraTexture.Alive()?.Destroy();
        (finalTexture, cameraTexture, photo, WorkingCopy, isHandedOver) = (null, null, null, null, false);
    }
}
