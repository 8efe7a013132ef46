using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;

namespace Game.Diy.Imaging;

/// <summary>The screen on which items and people are cut out of photos. It offers to remove less if hardly anything is left.</summary>
public partial class ObjectSpriteMasker : SpriteMasker, IDialog
{
    [Setup] protected Image? bgImage;
    [Setup] protected bool showAcceptOverlay = true;
    [Setup] private Button retakeButton = null!;
    [Setup] private Button adjustButton = null!;
    [Setup] private Button? okButton;
    [Setup] private List<SceneObject> gameObjectsToHide = [];
    [Setup] private SceneObject? cameraOveralyRoot;

    private bool isPickedImage;
    private Action? OnRePickImage;

    /// <summary>Raised after <see cref="OnAcceptEvent"/>, when the next step can begin.</summary>
    public event Action? OnShouldMoveAheadEvent;

    /// <summary>Raised when the player wants another photo.</summary>
    public event Action? OnResetEvent;

    /// <summary>Raised when the player has accepted the picture.</summary>
    public event Action? OnAcceptEvent;

    /// <summary>Raised when this screen receives a photo.</summary>
    public event Action<Picture>? OnPhotoTakenEvent;

    Trellum.UI.Overlay IDialog.Panel => cameraOutputOverlay;

    protected override void OnCreated()
    {
        base.OnCreated();
        retakeButton.OnClick += OnRetakePhoto;
        adjustButton.OnClick += AutoAdjustImage;
        okButton?.OnClick += OnAccept;
    }

    public override void OnCameraDisabled()
    {
        base.OnCameraDisabled();
        DismissOutput();
    }

    public override void OnPictureTaken(Picture texture2D, bool isPickedImage, Action? OnRePickImage)
    {
        this.isPickedImage = isPickedImage;
        this.OnRePickImage = OnRePickImage;
        adjustIterationCount = 0;
        bgImage?.Object.Active = true;
        OnPhotoTakenEvent.Raise(texture2D);
        SetButtonsEnabled(false);
        base.OnPictureTaken(texture2D, false, null);
        adjustButton.Interactable = true;
    }

    /// <summary>Lets the player take another photo, or choose another picture if this one is from the album.</summary>
    [Operation]
    public virtual void OnRetakePhoto()
    {
        if (!HasPhoto) return; // the photo belongs to another masker, which shares the screen
        DismissOutput();
        if (isPickedImage)
        {
            cameraOveralyRoot?.Active = true;
            OnRePickImage.Raise();
        }
        else
        {
            OnCameraEnabled(true);
            DisplayUI(false);
        }
        OnResetEvent.Raise();
    }

    public override void DismissOverlay()
    {
        bgImage?.Object.Active = false;
        base.DismissOverlay();
    }

    public override void DisplayUI(bool shouldShowUI)
    {
        base.DisplayUI(shouldShowUI);
        foreach (var part in gameObjectsToHide) part.Show(shouldShowUI);
    }

    void IDialog.Close()
    {
        if (closeButton.IsUsable) closeButton.Click();
    }

    protected override void UpdateImage(bool checkRemovedFactor)
    {
        lastAdjustedRangeValue = Range;
        RemoveBackground();
        ContinueProcessing();
        if (checkRemovedFactor && isTooMuchRemoved && adjustConfirmOverlay is not null)
            StartRoutine(OfferToRemoveLess(adjustConfirmOverlay));
        else SetButtonsEnabled(true);
    }

    protected override void OnConfirm()
    {
        base.OnConfirm();
        confirmButton.Object.Active = false;
        OnAccept();
    }

    /// <summary>Reports that the picture was accepted. Listeners of the confirmation may already have called this.</summary>
    public virtual void OnAccept()
    {
        OnAcceptEvent.Raise();
        OnShouldMoveAheadEvent.Raise();
        bgImage?.Object.Active = false;
    }

    /// <summary>Enables or disables all buttons. Empty pictures still can't be confirmed.</summary>
    private void SetButtonsEnabled(bool isOn)
    {
        foreach (var button in (ReadOnlySpan<Button>)[closeButton, confirmButton, retakeButton, adjustButton]) button.Interactable = isOn;
        if (isOn) UpdateConfirmButton();
    }

    private void DismissOutput()
    {
        if (cameraOutputOverlay.IsOverlayActive) cameraOutputOverlay.Dismiss();
    }
}
