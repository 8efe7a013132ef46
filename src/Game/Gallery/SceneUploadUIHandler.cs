using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>The question whether a scene shall go to the gallery also shows how it goes there: its pictures stay in sight all the way.</summary>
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

    /// <summary>The question is asked.</summary>
    [Operation]
    public void SetProgressOverlay() =>
        apiUIHandler.SetView(new ProgressView(Get<Trellum.UI.Overlay>()!, messageText, uploadButton.Object, uploadDottedAnimation, uploadCancelButton, uploadRetryButton, dismissButton, tooFull));

    /// <summary>It is closed: other gifts have a dialog of their own.</summary>
    [Operation]
    public void ResetProgressOverlay() => apiUIHandler.SetView(null);
}
