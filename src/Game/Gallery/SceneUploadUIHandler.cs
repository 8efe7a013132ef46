using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>Shows the progress of a scene's upload in the dialog that offers it, so that its pictures stay visible.</summary>
public sealed class SceneUploadUIHandler : Component
{
    [Setup] private APIUIHandler apiUIHandler = null!;
    [Setup] private Label messageText = null!;
    [Setup] private SceneObject uploadDottedAnimation = null!;
    [Setup] private Button uploadButton = null!;
    [Setup] private Button uploadCancelButton = null!;
    [Setup] private Button uploadRetryButton = null!;
    [Setup] private Button dismissButton = null!;
    [Setup] private SceneObject tooFull = null!;

    /// <summary>Shows uploads here. Call it when the dialog opens.</summary>
    [Operation]
    public void SetProgressOverlay() =>
        apiUIHandler.SetView(new ProgressView(
            Get<Trellum.UI.Overlay>()!, messageText, uploadButton.Object, uploadDottedAnimation, uploadCancelButton,
            uploadRetryButton, dismissButton, tooFull));

    /// <summary>Shows uploads in their usual dialog. Call it when this one closes.</summary>
    [Operation]
    public void ResetProgressOverlay() => apiUIHandler.SetView(null);
}
