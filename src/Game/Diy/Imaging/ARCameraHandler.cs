using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App;
using Game.App.Storing;
using static Game.Guided.TutorialManager;

namespace Game.Diy.Imaging;

/// <summary>Opens and closes the screen of the camera beside it. Before the very first photo a few pictures tell what comes of it.</summary>
public sealed class ARCameraHandler : Component
{
    [Setup] private SceneObject screen = null!;
    [Setup] private SceneObject? TargetImage; // where a thing or a person belongs
    [Setup] private Picture? faceFrame; // lies there for a face; the plain frame comes back by itself
    [Setup] private SceneObject? BgArCamera; // the same for a wall or a floor
    [Setup] private SceneObject? tutorialGuideLine; // the outline of what a lesson is about; it waits until the introduction is over
    [Setup] private TitleSign? titleText;
    [Setup] private bool shouldShowCameraIntroductionTutorial = true;
    [Setup] private CameraOverlayForTutorialManager? introduction;

    private ARCamera arCam = null!;

    /// <summary>The player has seen how photos become toys.</summary>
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
        var isToldAnything = shouldShowCameraIntroductionTutorial && introduction is not null && Devices.Cameras.Count > 0;
        if (!isToldAnything || TutorialSerializer.HasFinishedTutorial(Tutorials.CameraIntroductionNew)) LookThrough(TargetImage, showCameraWarning);
        else
        {
            arCam.Rest();
            if (currentTutorial is not (Tutorials.Outline or Tutorials.Sun)) tutorialGuideLine.Show(false);
            introduction!.Show(Subject);
        }
    }

    /// <summary>The same for photos of walls and floors.</summary>
    public void Enable()
    {
        screen.Active = true;
        LookThrough(BgArCamera, showCameraWarning: true);
    }

    public void SetTitle(string text) => titleText?.Show(text);

    /// <summary>Ends the introduction for good, and begins to look.</summary>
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
        LookThrough(TargetImage, showCameraWarning: true);
    }

    /// <summary>The finder stays, but nobody is looked at: the player chooses a picture.</summary>
    public void TemporaryDisableARCameraForPickImage()
    {
        screen.Active = true;
        arCam.Rest();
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

    private void LookThrough(SceneObject? frame, bool showCameraWarning)
    {
        frame.Show(true);
        if (Subject == PhotoSubject.Face) frame?.Get<Image>()?.Picture = faceFrame;
        arCam.EnableCamera(showCameraWarning);
    }

    /// <summary>After a photo comes another screen.</summary>
    private void OnSnapshot(Picture photo, bool isPickedImage, Action? pickAnother) => DisableCamera();
}
