using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Storing;
using Game.Diy.Editing;
using static Game.Guided.TutorialManager;

namespace Game.Diy.Imaging;

/// <summary>Explains with pictures what photos are for, before the very first one. Covers the viewfinder meanwhile.</summary>
public sealed class CameraOverlayForTutorialManager : Component, IDialog
{
    [Setup] private Trellum.UI.Overlay CameraOverlay = null!;
    [Setup] private ReferenceImageHandler referenceImages = null!;
    [Setup] private List<Picture> introductionPictures = [];
    [Setup] private List<Picture> drawingPictures = []; // shown before a photo of a drawing
    [Setup] private List<Picture> peoplePictures = [];
    [Setup] private List<Picture> facePictures = [];
    [Setup] private ARCameraHandler cameraHandler = null!;
    [Setup] private List<SceneObject> gameObjectsToDisable = []; // not needed after the introduction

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
        referenceImages.InitializeMultiReferenceImageSetup(pictures, "", cameraHandler.ShowCameraTutorialContext);
    }

    /// <summary>Closes the introduction. If the player hasn't completed it, it is shown again next time.</summary>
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

    /// <summary>Completes the introduction, so that it is never shown again.</summary>
    [Operation]
    public void DisableOverlay()
    {
        Hide();
        TutorialSerializer.SaveTutorialCompleted(Tutorials.CameraIntroductionNew);
        foreach (var part in gameObjectsToDisable) part.Show(false);
    }

    void IDialog.Close() => cameraHandler.Get<ARCamera>()!.Close();
}
