using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Asks the player to confirm something, with a text, a picture or an animated character.</summary>
public sealed class ConfirmOverlay : Component, IDialog
{
    [Setup] private Button confirmButton = null!;
    [Setup] private Button? closeButton;
    [Setup] private Label? messageText;
    [Setup] private Label? titleText;
    [Setup] private Image? circleDisplayImage;
    [Setup] private Image? rectangleDisplayImage;
    [Setup] private SceneObject? wideImageParent;
    [Setup] private SceneObject? tallImageParent;
    [Setup] private Animator? displayCharacterAnimator;
    [Setup] private SceneObject? stats;
    [Setup] private SceneObject? doneButton;
    [Setup] private List<SceneObject> buttonsToDisable = [];
    [Setup] private float timeToWaitBeforeShowingOverlay = 0.8f;

    private Trellum.UI.Overlay? overlay;
    private Action? callback;
    private Action? onDismissCallback;
    private Action? onCloseButtonPressedCallback;
    private bool shouldNotDismissOverlay;

    public enum ImageType { None, Circle, Rectangle }

    public Trellum.UI.Overlay Overlay => overlay ??= this.GetRequired<Trellum.UI.Overlay>();

    public Button ConfirmButton => confirmButton;

    protected override void OnCreated()
    {
        Overlay.OnDismissedEvent += OnDismissed;
        confirmButton.OnClick += OnConfirmed;
        closeButton?.OnClick += OnCloseButtonPressed;
    }

    protected override void OnDestroyed()
    {
        Overlay.OnDismissedEvent -= OnDismissed;
        confirmButton.OnClick -= OnConfirmed;
        closeButton?.OnClick -= OnCloseButtonPressed;
    }

    /// <summary>Shows the dialog. If title or message are omitted, the previous ones stay.</summary>
    /// <param name="callback">Called when the player confirms.</param>
    /// <param name="displayTexture">A picture that was created during play. Used if there is no <paramref name="displaySprite"/>.</param>
    /// <param name="title">The text above the message. Without it, the pictures aren't changed either.</param>
    /// <param name="displaySprite">The picture to show.</param>
    /// <param name="imageType">The frame to show the picture in.</param>
    /// <param name="characterTrigger">The animation trigger for the character beside the text.</param>
    /// <param name="onDismissCallback">Called when the dialog is closed, whatever the answer was.</param>
    /// <param name="onCloseButtonPressedCallback">Called when the player declines.</param>
    public void Show(
        Action? callback = null, string? message = null, Picture? displayTexture = null, string? title = null,
        Picture? displaySprite = null, ImageType imageType = ImageType.None, string? characterTrigger = null,
        Action? onDismissCallback = null, Action? onCloseButtonPressedCallback = null)
    {
        doneButton.Show(false);
        confirmButton.Object.Show(true);
        confirmButton.Interactable = true;
        confirmButton.OnClick -= OnConfirmed;
        confirmButton.OnClick += OnConfirmed; // other code may have removed all handlers of the button
        stats.Show(true);
        Overlay.Show();
        this.callback = callback;
        this.onDismissCallback = onDismissCallback;
        this.onCloseButtonPressedCallback = onCloseButtonPressedCallback ?? this.onCloseButtonPressedCallback;
        if (!string.IsNullOrWhiteSpace(characterTrigger)) displayCharacterAnimator?.SetTrigger(characterTrigger);
        if (!string.IsNullOrWhiteSpace(message)) messageText?.Text = message;
        if (string.IsNullOrWhiteSpace(title)) return;
        titleText?.Text = title;
        ShowPicture(imageType, displaySprite ?? (rectangleDisplayImage is null ? null : displayTexture));
    }

    /// <summary>Shows the dialog after a short delay. The parameters are those of <see cref="Show"/>.</summary>
    public void WaitAndShow(
        Action? callback = null, string? message = null, Picture? displayTexture = null, string? title = null,
        Picture? displaySprite = null, ImageType imageType = ImageType.None, string? characterTrigger = null,
        Action? onDismissCallback = null, Action? onCloseButtonPressedCallback = null)
    {
        StartRoutine(ShowLater());

        IEnumerator<Wait> ShowLater()
        {
            yield return Wait.Seconds(timeToWaitBeforeShowingOverlay);
            Show(
                callback, message, displayTexture, title, displaySprite, imageType, characterTrigger,
                onDismissCallback, onCloseButtonPressedCallback);
        }
    }

    /// <summary>Closes the dialog and releases its pictures.</summary>
    [Operation]
    public void DismissOverlay()
    {
        TextureMemoryManager.ReleaseAllAsync(Object);
        Overlay.Dismiss();
    }

    /// <summary>Sets whether the dialog stays open when the player confirms.</summary>
    [Operation]
    public void SetShouldNotDismissOverlay(bool shouldStay) => shouldNotDismissOverlay = shouldStay;

    /// <summary>Hides the confirm button, so that the dialog can only be closed.</summary>
    [Operation]
    public void ForceDisableButton()
    {
        confirmButton.Object.Show(false);
        stats.Show(false);
        foreach (var button in buttonsToDisable) button.Show(false);
    }

    void IDialog.Close()
    {
        if (closeButton is { IsUsable: true }) closeButton.Click();
    }

    private void OnConfirmed()
    {
        if (callback is null) return;
        callback.Raise();
        if (shouldNotDismissOverlay) return;
        onCloseButtonPressedCallback = null; // must not be called for the next question
        DismissOverlay();
    }

    private void OnCloseButtonPressed()
    {
        var onClosed = onCloseButtonPressedCallback;
        onCloseButtonPressedCallback = null;
        onClosed.Raise();
        confirmButton.Interactable = true;
    }

    private void OnDismissed()
    {
        onDismissCallback.Raise();
        confirmButton.Interactable = true;
        callback = null;
    }

    private void ShowPicture(ImageType type, Picture? picture)
    {
        wideImageParent.Show(type == ImageType.Circle);
        tallImageParent.Show(type == ImageType.Rectangle);
        var frame = type switch { ImageType.Circle => circleDisplayImage, ImageType.Rectangle => rectangleDisplayImage, _ => null };
        if (frame is null || picture is null) return;
        frame.Picture = picture;
        if (type == ImageType.Circle) frame.Get<ImageAutoRescale>()?.Rescale();
    }
}
