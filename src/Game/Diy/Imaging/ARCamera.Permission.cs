using Engine.Objects;
using Engine.Platform;
using Game.Guided.Talking;

namespace Game.Diy.Imaging;

// When the camera may not be used, a guide explains it. Whoever says no once is asked again; whoever says it twice means it.
public sealed partial class ARCamera
{
    private static bool wasRefused;

    [Setup] private Dialogue? cameraPermissionDeniedDialogue;
    [Setup] private Dialogue? cameraPermissionDontAskAgainDialogue;
    [Setup] private DialogueManager? cameraPermissionDeniedDialogueManager;
    [Setup] private DialogueManager? cameraPermissionDontAskAgainDialogueManager;

    private DialogueManager? explaining;

    public enum PermissionState { None, Granted, Denied, DeniedAndDontAskAgain }

    /// <summary>Whether any camera is there that nobody has refused. Otherwise there is still the album.</summary>
    public static bool IsWithinReach => Devices.Cameras.Any(static camera => camera.IsAllowed != false);

    public bool CameraPermissionGranted => device?.IsAllowed == true;

    /// <summary>What came of the last question.</summary>
    public PermissionState permissionState { get; private set; }

    private void NotePermission()
    {
        permissionState = device switch
        {
            null => PermissionState.None,
            { IsAllowed: true } => PermissionState.Granted,
            _ => wasRefused ? PermissionState.DeniedAndDontAskAgain : PermissionState.Denied,
        };
        if (device is null) return;
        wasRefused = !CameraPermissionGranted;
        if (wasRefused) chosen++; // the next time it is another one's turn
        if (permissionState == PermissionState.Denied) Explain(cameraPermissionDeniedDialogueManager, cameraPermissionDeniedDialogue, OnCameraTutorialFinished);
        if (permissionState == PermissionState.DeniedAndDontAskAgain) Explain(cameraPermissionDontAskAgainDialogueManager, cameraPermissionDontAskAgainDialogue, OnDeniedDontAskAgainFinished);
    }

    private void Explain(DialogueManager? guides, Dialogue? refusal, Action goOn)
    {
        if (guides is null || refusal is null) return;
        explaining = guides;
        DialogueManager.OnFinishedConversationEvent += goOn;
        guides.Inititialize(refusal);
    }

    /// <summary>Asks once more.</summary>
    private void OnCameraTutorialFinished()
    {
        ForgetExplaining();
        EnableCamera(true);
    }

    /// <summary>There will be no photo.</summary>
    private void OnDeniedDontAskAgainFinished()
    {
        ForgetExplaining();
        Close();
    }

    private void StopExplaining()
    {
        var guides = explaining.Alive();
        ForgetExplaining();
        guides?.CancelDialogue();
    }

    private void ForgetExplaining()
    {
        explaining = null;
        DialogueManager.OnFinishedConversationEvent -= OnCameraTutorialFinished;
        DialogueManager.OnFinishedConversationEvent -= OnDeniedDontAskAgainFinished;
    }
}
