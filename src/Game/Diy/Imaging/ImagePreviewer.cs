using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Diy.Imaging;

/// <summary>Lets the player move, scale and rotate a picture from the album behind a frame, which cuts out the photo.</summary>
public sealed class ImagePreviewer : Component, IDialog
{
    private const string TableTarget = "Table";
    private const string ChairTarget = "Chair";
    private const string FaceTarget = nameof(PhotoSubject.Face);
    private const double InputDelay = 0.5; // seconds

    [Setup] private Image displayImage = null!;
    [Setup] private Trellum.UI.Overlay root = null!;
    [Setup] private Button confirmButton = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private Sprite captureSprite = null!; // shows the picture in the world, out of sight, where it is captured
    [Setup] private DisplayImageScreenshotTaker screenShotTaker = null!;
    [Setup] private DisplayImageScreenshotTaker squareScreenShotTaker = null!;
    [Setup] private DisplayImageScreenshotTaker tableScreenShotTaker = null!;
    [Setup] private DisplayImageScreenshotTaker chairScreenShotTaker = null!;
    [Setup] private SceneObject squareHighLighter = null!;
    [Setup] private SceneObject rectangleHighLighter = null!;
    [Setup] private SceneObject tableHighlighter = null!;
    [Setup] private SceneObject chairHighlighter = null!;
    [Setup] private SceneObject? characterHighlighter;
    [Setup] private SceneObject? faceHighlighter;
    [Setup] private TitleSign? bodyPartText;
    [Setup] private Trellum.UI.Overlay outOfBoundsNotice = null!;
    [Setup] private Trellum.UI.Overlay scaleOutOfBoundsNotice = null!;
    [Setup] private float scaleThreshold = 4;

    private Action<Picture>? CallBack;
    private DisplayImageScreenshotTaker currentScreenshotTaker = null!;
    private Action? OnOverlayClosed;
    private SceneObject highlighter = null!;
    private Vector2 pressPosition; // where the finger touched the screen
    private Vector2 lastPointerPosition;
    private Vector2? lastFingersCentre; // null unless two fingers touch the screen
    private Vector2 lastUseableposition;
    private float lastUseablescale;

    /// <summary>Raised when the player closes the preview without a photo.</summary>
    public static event Action? OnImagePreviewrDismissed;

    /// <summary>Whether the picture can be moved.</summary>
    public bool IsOpen { get; private set; }

    /// <summary>Whether the preview is on the screen.</summary>
    public bool IsShown => root.IsOverlayActive;

    Trellum.UI.Overlay IDialog.Panel => root;

    /// <summary>The size of a screen pixel in units of the interface.</summary>
    private static float PixelSize => Canvas.Height / Screen.Size.Y;

    private Frame PictureFrame => Frame.Of(displayImage.Object);

    private float Scale
    {
        get => displayImage.Object.LocalScale.X;
        set => displayImage.Object.LocalScale = new Vector3(value, value, 1);
    }

    protected override void OnCreated()
    {
        confirmButton.OnClick += TakeScreenshots;
        closeButton.OnClick += OnPreviewOverlayClosed;
        outOfBoundsNotice.OnDismissedEvent += OnErrorOverlayDismissed;
        scaleOutOfBoundsNotice.OnDismissedEvent += OnErrorOverlayDismissed;
    }

    protected override void OnFrame()
    {
        if (!IsOpen)
        {
            pressPosition = lastPointerPosition = Pointer.Position; // otherwise, a picture that is touched too early would jump
            lastFingersCentre = null;
            return;
        }
        HandleTouches();
        var maxOffset = Frame.Of(highlighter).Size / 2;
        var isOutside = MathF.Abs(PictureFrame.Position.X) > maxOffset.X || MathF.Abs(PictureFrame.Position.Y) > maxOffset.Y;
        var isTooLarge = Scale >= scaleThreshold;
        if (!isOutside) lastUseableposition = PictureFrame.Position;
        if (!isTooLarge) lastUseablescale = Scale;
        if (isOutside) ShowNotice(outOfBoundsNotice);
        else if (isTooLarge) ShowNotice(scaleOutOfBoundsNotice);
    }

    /// <param name="texture">Remains owned by the caller.</param>
    /// <param name="onScreenshottaken">Receives what lies in the frame.</param>
    /// <param name="OnOverlayClosed">Called when the player closes the preview without a photo.</param>
    /// <param name="target">"Table" and "Face" have their own frames if the highlight is square, "Chair" if it isn't.</param>
    public void OnShowDisplayImage(
        Picture texture, Action<Picture> onScreenshottaken, Action? OnOverlayClosed,
        bool shouldUseSquareHighlight, bool useCharacterHighlighter, string target)
    {
        CallBack = onScreenshottaken;
        this.OnOverlayClosed = OnOverlayClosed;
        (currentScreenshotTaker, var frame) = (useCharacterHighlighter, shouldUseSquareHighlight, target) switch
        {
            (true, _, _) => (squareScreenShotTaker, characterHighlighter ?? squareHighLighter),
            (_, true, TableTarget) => (tableScreenShotTaker, tableHighlighter),
            (_, true, FaceTarget) => (squareScreenShotTaker, faceHighlighter ?? squareHighLighter),
            (_, true, _) => (squareScreenShotTaker, squareHighLighter),
            (_, _, ChairTarget) => (chairScreenShotTaker, chairHighlighter),
            _ => (screenShotTaker, rectangleHighLighter),
        };
        ShowFrame(frame);
        displayImage.Picture = texture;
        var fit = Frame.Of(highlighter).Size / texture.Size;
        // People are visible from head to foot; other pictures fill the whole frame.
        PictureFrame.Size = texture.Size * (useCharacterHighlighter ? fit.Y : MathF.Max(fit.X, fit.Y));
        PictureFrame.Position = default;
        Scale = 1;
        displayImage.Object.LocalAngle = 0;
        lastUseableposition = default;
        lastUseablescale = 1;
        root.Show();
        StartRoutine(EnableInputAfterDelay());
    }

    /// <summary>Shows what the picture should be of.</summary>
    public void SetText(string characterLabel) => bodyPartText?.Show(characterLabel);

    /// <summary>Passes what lies in the frame to the caller, and closes the preview.</summary>
    [Operation]
    public void TakeScreenshots()
    {
        var callback = CallBack;
        Picture? photo = null;
        PrepareCapture();
        currentScreenshotTaker.TakeScreenshot(picture => photo = picture);
        captureSprite.Object.Active = false;
        Close();
        if (photo is null) return;
        ImageProcessor.RemoveFaintEdge(photo);
        callback?.Invoke(photo);
    }

    /// <summary>Closes the preview without a photo.</summary>
    [Operation]
    public void OnPreviewOverlayClosed()
    {
        var callback = OnOverlayClosed;
        Close();
        OnImagePreviewrDismissed.Raise();
        callback.Raise();
    }

    /// <summary>Closes the preview without notifying the caller.</summary>
    public void Close()
    {
        StopAllRoutines();
        IsOpen = false;
        CallBack = null;
        OnOverlayClosed = null;
        displayImage.Picture = null;
        captureSprite.Picture = null;
        if (root.IsOverlayActive) root.Dismiss();
    }

    void IDialog.Close() => OnPreviewOverlayClosed();

    private void ShowFrame(SceneObject chosen)
    {
        foreach (var frame in (ReadOnlySpan<SceneObject?>)
            [squareHighLighter, rectangleHighLighter, tableHighlighter, chairHighlighter, characterHighlighter, faceHighlighter])
            frame?.Active = frame == chosen;
        highlighter = chosen;
    }

    /// <summary>Places the picture in the world as it lies behind the frame, so that nothing has to be hidden from the capture.</summary>
    private void PrepareCapture()
    {
        var captureObject = captureSprite.Object;
        captureSprite.Picture = displayImage.Picture;
        captureObject.LocalPosition = new Vector3(PictureFrame.Position / Picture.UnitsPerWorldUnit, 0);
        captureObject.LocalScale = displayImage.Object.LocalScale * new Vector3(PictureFrame.Size / displayImage.Picture!.Size, 1);
        captureObject.LocalAngle = displayImage.Object.LocalAngle;
        captureObject.Active = true;
    }

    private IEnumerator<Wait> EnableInputAfterDelay()
    {
        yield return Wait.Seconds(InputDelay);
        IsOpen = true;
    }

    private void HandleTouches()
    {
        if (Pointer.Touches is
            [{ Phase: TouchPhase.Moved or TouchPhase.Still } first, { Phase: TouchPhase.Moved or TouchPhase.Still } second])
            HandleTwoFingers((first.Position + second.Position) / 2);
        else
        {
            if (Pointer.WentDown) pressPosition = Pointer.Position;
            if (lastFingersCentre is null && Pointer.IsDown && !Pointer.WentDown && Selection.Current == displayImage.Object)
            {
                // A thumb that only rests on a large picture must not block the buttons.
                if (Vector2.Distance(Pointer.Position, pressPosition) >= PointerEvents.DragThreshold) Pointer.KeepFollowing();
                PictureFrame.Position += (Pointer.Position - lastPointerPosition) * PixelSize;
            }
            lastFingersCentre = null;
        }
        lastPointerPosition = Pointer.Position;
    }

    /// <summary>Moves, scales and rotates the picture.</summary>
    private void HandleTwoFingers(Vector2 centre)
    {
        PictureFrame.Position += (centre - (lastFingersCentre ?? centre)) * PixelSize;
        lastFingersCentre = centre;
        Scale *= Pointer.Pinch;
        displayImage.Object.LocalAngle += Pointer.Twist;
    }

    private void ShowNotice(Trellum.UI.Overlay notice)
    {
        IsOpen = false;
        notice.Show();
    }

    /// <summary>Restores the last valid position and scale.</summary>
    private void OnErrorOverlayDismissed()
    {
        PictureFrame.Position = lastUseableposition;
        Scale = lastUseablescale;
        IsOpen = root.IsOverlayActive;
    }
}
