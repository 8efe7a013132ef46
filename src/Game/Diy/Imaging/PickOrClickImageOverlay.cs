/*
 * Runs one of two callbacks, for the camera or for the album, depending on the button pressed.
 * Initialize stores the callbacks and attaches the button handlers, so it has to come before any
 * press. A press either starts an introduction, whose static finish event then continues the
 * choice, or continues at once; both ways end in Run. Dismiss detaches everything and clears the
 * callbacks, so Initialize is needed again before the overlay can be reused.
 */
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App;
using Game.App.Storing;
using Game.Guided;
using static Game.Guided.TutorialManager;

namespace Game.Diy.Imaging;

/// <summary>Lets the player choose between camera and album, and explains each of them the first time.</summary>
public sealed class PickOrClickImageOverlay : Trellum.UI.Overlay
{
    [Setup] private Button pickImageButton = null!;
    [Setup] private Button clickImageButton = null!;
    [Setup] private IntroductionFTUE? cameraTutorialInitializer;
    [Setup] private IntroductionFTUE? pickTutorialInitializer;
    [Setup] private SceneObject? newARCamera; // activated when the camera is chosen
    [Setup] private SceneObject? permissionMessage; // explains how to allow access to pictures; a second press tries again

    /// <summary>
    /// Set as lists or as actions, depending on the Initialize overload. All four are null again
    /// after Dismiss.
    /// </summary>
    private InteractionList? clickImageEvents;
    private InteractionList? pickImageEvents;
    private Action? clickImageEventsAction;
    private Action? pickImageEventsAction;

    /// <summary>Raised when the overlay was closed, with or without a choice.</summary>
    public event Action? OnOverlayDismissedEvent;

    /// <summary>
    /// The event is static, so a handler left on it would still be called after this overlay is
    /// gone.
    /// </summary>
    protected override void OnDestroyed() => StopListening();

    /// <summary>
    /// Leaves actions from the other overload in place. If both overloads are called without
    /// Dismiss in between, Run invokes both kinds.
    /// </summary>
    public void Initialize(InteractionList cameraEvents, InteractionList albumEvents)
    {
        clickImageEvents = cameraEvents;
        pickImageEvents = albumEvents;
        AddButtonHandlers();
    }

    public void Initialize(Action cameraAction, Action albumAction)
    {
        clickImageEventsAction = cameraAction;
        pickImageEventsAction = albumAction;
        AddButtonHandlers();
    }

    /// <summary>
    /// Lasts only until the next Initialize, which enables both buttons, so call this afterwards.
    /// </summary>
    [Operation]
    public void DisableClickImageButton() => clickImageButton.Interactable = false;

    [Operation]
    public void DismissOverlay() => Dismiss();

    /// <summary>Closes the overlay, and forgets what the two buttons should do.</summary>
    public override void Dismiss()
    {
        RemoveButtonHandlers();
        // Comes before the cancelling, so a finish event raised from then on can't start a choice.
        StopListening();
        GetCameraTutorialInitializer()?.Cancel();
        GetPickTutorialInitializer()?.Cancel();
        clickImageEvents = null;
        pickImageEvents = null;
        clickImageEventsAction = null;
        pickImageEventsAction = null;
        permissionMessage.Show(false);
        base.Dismiss();
    }

    [Operation]
    public void OnActuallyDimissed() => OnOverlayDismissedEvent.Raise();

    public IntroductionFTUE? GetCameraTutorialInitializer() => cameraTutorialInitializer.Alive();

    public IntroductionFTUE? GetPickTutorialInitializer() => pickTutorialInitializer.Alive();

    private void AddButtonHandlers()
    {
        // Keeps a repeated Initialize from attaching the handlers twice, which would run a choice
        // twice per press.
        RemoveButtonHandlers();
        pickImageButton.Interactable = true;
        clickImageButton.Interactable = true;
        pickImageButton.OnClick += PickImage;
        clickImageButton.OnClick += ClickImage;
    }

    private void RemoveButtonHandlers()
    {
        pickImageButton.OnClick -= PickImage;
        clickImageButton.OnClick -= ClickImage;
    }

    private void StopListening()
    {
        IntroductionFTUE.OnIntroductionFinishedEvent -= ActuallyClickImage;
        IntroductionFTUE.OnIntroductionFinishedEvent -= WaitAndPickImageMethod;
    }

    private void ClickImage()
    {
        if (!TryStartIntroduction(GetCameraTutorialInitializer(), Tutorials.CameraIntroductionNew, ActuallyClickImage))
            ActuallyClickImage();
    }

    private void ActuallyClickImage()
    {
        StopListening();
        // Without an introduction nothing was explained, so nothing is recorded.
        if (GetCameraTutorialInitializer() is not null) TutorialSerializer.SaveTutorialCompleted(Tutorials.CameraIntroductionNew);
        newARCamera.Show(true);
        // Detached before the callbacks run: a second press does nothing, yet a handler attached
        // by a callback through Initialize stays.
        clickImageButton.OnClick -= ClickImage;
        Run(clickImageEvents, clickImageEventsAction);
    }

    private void PickImage()
    {
        if (TryStartIntroduction(GetPickTutorialInitializer(), Tutorials.PickImageIntroduction, WaitAndPickImageMethod)) return;
        // If access isn't allowed, the first press only shows the message; the second finds it
        // active and goes on to the album.
        if (Devices.PictureChooser.IsAllowed || permissionMessage is { Active: true }) ActuallyPickImage();
        else permissionMessage.Show(true);
    }

    private void WaitAndPickImageMethod()
    {
        StopListening();
        // If Dismiss comes before the next frame, the callbacks are null by then and Run invokes
        // nothing.
        StartRoutine(PickInNextFrame());

        IEnumerator<Wait> PickInNextFrame()
        {
            yield return Wait.Frame;
            ActuallyPickImage();
        }
    }

    private void ActuallyPickImage()
    {
        TutorialSerializer.SaveTutorialCompleted(Tutorials.PickImageIntroduction);
        pickImageButton.OnClick -= PickImage;
        Run(pickImageEvents, pickImageEventsAction);
    }

    /// <summary>Starts an introduction. Returns false if there is none, or if the player has completed it before.</summary>
    private bool TryStartIntroduction(IntroductionFTUE? introduction, Tutorials tutorial, Action onFinished)
    {
        if (introduction is null || TutorialSerializer.HasFinishedTutorial(tutorial)) return false;
        // At most one handler waits at a time, so pressing the other button during an introduction
        // replaces the pending choice.
        StopListening();
        // Subscribed before the start, so that even an introduction that finishes at once is
        // noticed.
        IntroductionFTUE.OnIntroductionFinishedEvent += onFinished;
        introduction.Initialize();
        return true;
    }

    /// <summary>
    /// Runs the interactions, then the action. Both are parameters, since the interactions may close the overlay, which resets the fields.
    /// </summary>
    private static void Run(InteractionList? events, Action? action)
    {
        events?.InvokeAll();
        action?.Invoke();
    }
}
