using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App;
using Game.App.Storing;
using static Game.Guided.TutorialManager;

namespace Game.Diy.Imaging;

/// <summary>Opens and closes the camera screen. Before the very first photo, pictures explain what photos are for.</summary>
public sealed class ARCameraHandler : Component
{
    [Setup] private SceneObject screen = null!;
    [Setup] private SceneObject? TargetImage; // the frame for items and people
    [Setup] private Picture? faceFrame; // the frame for a face; the plain one is restored when the screen closes
    [Setup] private SceneObject? BgArCamera; // the frame for walls and floors
    [Setup] private SceneObject? tutorialGuideLine; // the outline for a tutorial; hidden during the introduction
    [Setup] private TitleSign? titleText;
    [Setup] private bool shouldShowCameraIntroductionTutorial = true;
    [Setup] private CameraOverlayForTutorialManager? introduction;

    private ARCamera arCam = null!;

    /// <summary>Raised when the player has seen the whole introduction.</summary>
    public static event Action? FinsihedShowingCameraIntroductionEvent;

    public PhotoSubject Subject { get; set; }

    protected override void OnCreated()
    {
        arCam = Get<ARCamera>()!;
        arCam.onSnapEvent += OnSnapshot;
    }

    protected override void OnDestroyed() => arCam.onSnapEvent -= OnSnapshot;

    public void EnableCamera(bool showCameraWarning)
    {
        screen.Active = true;
        var hasIntroduction = shouldShowCameraIntroductionTutorial && introduction is not null && Devices.Cameras.Count > 0;
        if (!hasIntroduction || TutorialSerializer.HasFinishedTutorial(Tutorials.CameraIntroductionNew))
            StartCamera(TargetImage, showCameraWarning);
        else
        {
            arCam.Pause();
            if (currentTutorial is not (Tutorials.Outline or Tutorials.Sun)) tutorialGuideLine.Show(false);
            introduction!.Show(Subject);
        }
    }

    /// <summary>Opens the camera for a photo of a wall or a floor.</summary>
    public void Enable()
    {
        screen.Active = true;
        StartCamera(BgArCamera, showCameraWarning: true);
    }

    public void SetTitle(string text) => titleText?.Show(text);

    /// <summary>Completes the introduction, and starts the camera.</summary>
    [Operation]
    public void ShowCameraTutorialContext()
    {
        TutorialSerializer.SaveTutorialCompleted(Tutorials.CameraIntroductionNew);
        FinsihedShowingCameraIntroductionEvent.Raise();
        if (currentTutorial != Tutorials.Sun)
        {
            if (currentTutorial != Tutorials.Outline) tutorialGuideLine.Show(true);
            currentTutorial = Tutorials.empty;
        }
        StartCamera(TargetImage, showCameraWarning: true);
    }

    /// <summary>Shows the screen without starting the camera, while the player chooses a picture from the album.</summary>
    public void TemporaryDisableARCameraForPickImage()
    {
        screen.Active = true;
        arCam.Pause();
    }

    public void DisableCamera()
    {
        introduction?.Hide();
        screen.Active = false;
        TargetImage.Show(false);
        BgArCamera.Show(false);
        OnDisabledFromTutorial();
    }

    public void OnDisabledFromTutorial() => arCam.DisableCamera();

    private void StartCamera(SceneObject? frame, bool showCameraWarning)
    {
        frame.Show(true);
        if (Subject == PhotoSubject.Face) frame?.Get<Image>()?.Picture = faceFrame;
        arCam.EnableCamera(showCameraWarning);
    }

    /// <summary>Closes the camera, since the photo is shown on another screen.</summary>
    private void OnSnapshot(Picture photo, bool isPickedImage, Action? pickAnother) => DisableCamera();
}
