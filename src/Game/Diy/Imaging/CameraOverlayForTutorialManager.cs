using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Storing;
using Game.Diy.Editing;
using static Game.Guided.TutorialManager;

namespace Game.Diy.Imaging;

/// <summary>Lies over the finder before the very first photo, and tells with a few pictures what comes of photos.</summary>
public sealed class CameraOverlayForTutorialManager : Component, IDialog
{
    [Setup] private Trellum.UI.Overlay CameraOverlay = null!;
    [Setup] private ReferenceImageHandler story = null!;
    [Setup] private List<Picture> introductionPictures = [];
    [Setup] private List<Picture> drawingPictures = []; // the same, before a drawing is photographed
    [Setup] private List<Picture> peoplePictures = [];
    [Setup] private List<Picture> facePictures = [];
    [Setup] private ARCameraHandler cameraHandler = null!;
    [Setup] private List<SceneObject> gameObjectsToDisable = []; // no longer needed once it was seen

    Trellum.UI.Overlay IDialog.Panel => CameraOverlay;

    protected override void OnDestroyed() => ARCameraHandler.FinsihedShowingCameraIntroductionEvent -= DisableOverlay;

    public void Show(PhotoSubject subject)
    {
        CameraOverlay.Show();
        CheckForCameraIntroductionCompletion();
        var pictures = subject switch
        {
            PhotoSubject.Drawing => drawingPictures,
            PhotoSubject.Person => peoplePictures,
            PhotoSubject.Face => facePictures,
            _ => introductionPictures,
        };
        story.InitializeMultiReferenceImageSetup(pictures, "", cameraHandler.ShowCameraTutorialContext);
    }

    /// <summary>The player left before its end: it comes again another time.</summary>
    public void Hide()
    {
        ARCameraHandler.FinsihedShowingCameraIntroductionEvent -= DisableOverlay;
        if (CameraOverlay.IsOverlayActive) CameraOverlay.Dismiss();
    }

    public void CheckForCameraIntroductionCompletion()
    {
        ARCameraHandler.FinsihedShowingCameraIntroductionEvent -= DisableOverlay;
        ARCameraHandler.FinsihedShowingCameraIntroductionEvent += DisableOverlay;
    }

    /// <summary>It was seen, and never comes again.</summary>
    [Operation]
    public void DisableOverlay()
    {
        Hide();
        TutorialSerializer.SaveTutorialCompleted(Tutorials.CameraIntroductionNew);
        foreach (var part in gameObjectsToDisable) part.Show(false);
    }

    void IDialog.Close() => cameraHandler.Get<ARCamera>()!.Close();
}
