using Engine.Drawing;
using Engine.Objects;
using Game.App.Storing;
using Game.Diy.Editing;
using static Game.Guided.TutorialManager;

namespace Game.Diy.Imaging;

/// <summary>Opens and closes the screen of the camera beside it. Before the very first photo a few pictures tell what comes of it.</summary>
public sealed class ARCameraHandler : Component
{
    [Setup] private SceneObject screen = null!;
    [Setup] private ReferenceImageHandler? introduction;
    [Setup] private List<Picture> introductionPictures = [];

    /// <summary>The player has seen how photos become toys.</summary>
    public static event Action? FinsihedShowingCameraIntroductionEvent;

    public void EnableCamera(bool showCameraWarning)
    {
        screen.Active = true;
        if (introduction is null || TutorialSerializer.HasFinishedTutorial(Tutorials.CameraIntroductionNew)) Get<ARCamera>()!.EnableCamera(showCameraWarning);
        else
        {
            introduction.Object.Active = true;
            introduction.InitializeMultiReferenceImageSetup(introductionPictures, "", ShowCameraTutorialContext);
        }
    }

    /// <summary>The same for photos of walls and floors.</summary>
    public void Enable() => EnableCamera(true);

    /// <summary>Ends the introduction for good, and begins to look.</summary>
    [Operation]
    public void ShowCameraTutorialContext()
    {
        TutorialSerializer.SaveTutorialCompleted(Tutorials.CameraIntroductionNew);
        FinsihedShowingCameraIntroductionEvent.Raise();
        introduction?.Object.Active = false;
        Get<ARCamera>()!.EnableCamera(true);
    }

    public void DisableCamera()
    {
        screen.Active = false;
        introduction?.Object.Active = false;
        OnDisabledFromTutorial();
    }

    public void OnDisabledFromTutorial() => Get<ARCamera>()!.DisableCamera();
}
