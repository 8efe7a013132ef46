/*
 * Adapts the steps of the DIY tutorial to players who have no camera or have refused its use. The
 * base class runs the sequence, and the overrides here choose the dialogue, show one more picture
 * and listen for the camera being closed. If it closes with permission denied for good, the
 * tutorial continues with the album instead. A flag, set anew whenever the main camera is
 * highlighted, keeps that explanation from being given twice.
 */
using Engine.Audio;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.Guided;
using Game.Guided.Talking;

namespace Game.PlaceTutorials;

/// <summary>Teaches how to make the first toy from a photo. Without a camera, the player chooses a picture from the album.</summary>
public sealed class BallTutorial : DIYTutorial
{
    [Setup] private SceneObject? referenceImageGrandma;
    [Setup] private string tapToContinueMessage = "";
    [Setup] private string mainCameraMessage = "";
    [Setup] private Sound? mainCameraVOClip;
    [Setup] private Dialogue? cameraPermissionInstructions;

    private bool wasAlbumExplained;

    /// <summary>Explains that the player can choose a picture from the album instead.</summary>
    [Operation]
    public void ShowCameraPermissionInstructions()
    {
        if (!IsRunning || wasAlbumExplained || cameraPermissionInstructions is null) return;
        wasAlbumExplained = true;
        // The step for the album is handed over before the current one is completed, and it
        // highlights the secondary menu button once its dialogue is over.
        Continue(new Step { says = cameraPermissionInstructions, then = HighlightSecondaryMenuButton });
        CompleteStep();
    }

    /// <summary>Shows the pictures, unless the player has already seen them in the introduction to the camera.</summary>
    protected override void ShowReferenceImageTutorial()
    {
        if (TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.CameraIntroductionNew)) return;
        base.ShowReferenceImageTutorial();
        referenceImageGrandma.Show(true);
        referenceImageGrandma?.FindBelow<Label>()?.Text = tapToContinueMessage;
    }

    protected override void OnReferenceImageTutorialEnded()
    {
        base.OnReferenceImageTutorialEnded();
        // ShowReferenceImageTutorial checks this record, so the pictures are skipped from now on.
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.CameraIntroductionNew);
    }

    protected override void HidePictures()
    {
        base.HidePictures();
        referenceImageGrandma.Show(false);
    }

    protected override void HighlightMainCamera()
    {
        // Without a camera, GetMainCameraDialogue already gives the album instructions, so they
        // count as explained. With one, the flag is cleared, and a later refusal can still bring
        // them up.
        wasAlbumExplained = !HasCamera;
        base.HighlightMainCamera();
    }

    protected override Dialogue? GetMainCameraDialogue()
    {
        // The missing camera takes precedence over the message set in the scene, and an empty
        // message falls back to the base dialogue.
        if (!HasCamera && cameraPermissionInstructions is not null) return cameraPermissionInstructions;
        return mainCameraMessage.Length == 0
            ? base.GetMainCameraDialogue()
            : Dialogue.FromLine(Dialogue.Speaker.Vessa, Dialogue.Pose.Excited, mainCameraMessage, mainCameraVOClip);
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        // Removing the handler first leaves just one subscription however often this is called
        // with true. The event is static, so a handler left on it would outlive this component.
        ARCamera.OnCloseCameraEvent -= OnCameraClosed;
        if (on) ARCamera.OnCloseCameraEvent += OnCameraClosed;
    }

    private void OnCameraClosed()
    {
        // Only a lasting refusal leads to the album; after any other closing, the current step
        // stays as it is.
        if (Scenes.First<ARCamera>() is { permissionState: ARCamera.PermissionState.DeniedAndDontAskAgain })
            ShowCameraPermissionInstructions();
    }
}
