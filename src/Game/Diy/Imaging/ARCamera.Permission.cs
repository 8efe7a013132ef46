using Engine.Objects;
using Engine.Platform;
using Game.Guided.Talking;

namespace Game.Diy.Imaging;

// Explains why the camera can't be used. After the first refusal the game asks again; after the second it closes the camera.
public sealed partial class ARCamera
{
    private static bool wasRefused;

    [Setup] private Dialogue? cameraPermissionDeniedDialogue;
    [Setup] private Dialogue? cameraPermissionDontAskAgainDialogue;
    [Setup] private DialogueManager? cameraPermissionDeniedDialogueManager;
    [Setup] private DialogueManager? cameraPermissionDontAskAgainDialogueManager;

    private DialogueManager? activeExplanation;

    public enum PermissionState { None, Granted, Denied, DeniedAndDontAskAgain }

    /// <summary>Whether there is a camera whose use wasn't refused. Without one, photos can only be chosen from the album.</summary>
    public static bool IsAvailable => Devices.Cameras.Any(static camera => camera.IsAllowed != false);

    public bool CameraPermissionGranted => device?.IsAllowed == true;

    /// <summary>The answer to the last request for permission.</summary>
    public PermissionState permissionState { get; private set; }

    private void UpdatePermission()
    {
        permissionState = device switch
        {
            null => PermissionState.None,
            { IsAllowed: true } => PermissionState.Granted,
            _ => wasRefused ? PermissionState.DeniedAndDontAskAgain : PermissionState.Denied,
        };
        if (device is null) return;
        wasRefused = !CameraPermissionGranted;
        if (wasRefused) cameraIndex++; // try the next camera when asked again
        if (permissionState == PermissionState.Denied)
            Explain(cameraPermissionDeniedDialogueManager, cameraPermissionDeniedDialogue, OnCameraTutorialFinished);
        if (permissionState == PermissionState.DeniedAndDontAskAgain)
            Explain(cameraPermissionDontAskAgainDialogueManager, cameraPermissionDontAskAgainDialogue, OnDeniedDontAskAgainFinished);
    }

    private void Explain(DialogueManager? dialogueManager, Dialogue? dialogue, Action onFinished)
    {
        if (dialogueManager is null || dialogue is null) return;
        activeExplanation = dialogueManager;
        DialogueManager.OnFinishedConversationEvent += onFinished;
        dialogueManager.Inititialize(dialogue);
    }

    /// <summary>Asks for permission again.</summary>
    private void OnCameraTutorialFinished()
    {
        EndExplanation();
        EnableCamera(true);
    }

    /// <summary>Closes the camera without a photo.</summary>
    private void OnDeniedDontAskAgainFinished()
    {
        EndExplanation();
        Close();
    }

    private void CancelExplanation()
    {
        var dialogueManager = activeExplanation.Alive();
        EndExplanation();
        dialogueManager?.CancelDialogue();
    }

    private void EndExplanation()
    {
        activeExplanation = null;
        DialogueManager.OnFinishedConversationEvent -= OnCameraTutorialFinished;
        DialogueManager.OnFinishedConversationEvent -= OnDeniedDontAskAgainFinished;
    }
}
