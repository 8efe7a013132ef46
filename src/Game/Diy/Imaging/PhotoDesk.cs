using Engine;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;

namespace Game.Diy.Imaging;

/// <summary>
/// The one way to a photo, whoever needs one: finder or album, then scissors and questions. However it ends, all of that is put away.
/// <code>
/// var request = new PhotoRequest(masker) { Title = "Person" };
/// yield return photoDesk.Take(request);
/// if (request.Photo is { } photo) Build(photo);
/// </code>
/// </summary>
public sealed class PhotoDesk : Component, IDialog
{
    [Setup] private ImagePreviewer imagePreviewer = null!;
    [Setup] private Trellum.UI.Overlay? unreadableNotice;
    [Setup] private List<SceneObject> nameParts = []; // on the screen where it is cut out

    private Routine? taking;
    private bool wantsAnother;

    /// <summary>Ends when the player has confirmed a photo, or left. Who listens to the masker's own events hears them before.</summary>
    public Routine Take(PhotoRequest request)
    {
        Leave();
        return taking = StartRoutine(TakePhoto(request));
    }

    /// <summary>Puts everything away at once. The room is there again when this returns.</summary>
    [Operation]
    public void Leave() => StopRoutine(taking);

    void IDialog.Close() => Leave();

    private IEnumerator<Wait> TakePhoto(PhotoRequest request)
    {
        var masker = request.Masker;
        var overlay = Get<Trellum.UI.Overlay>()!; // has no panel of its own, but the back key finds it
        Picture? chosen = null;
        Open();
        try
        {
            do
            {
                wantsAnother = false;
                if (request.Framed is { } framed) masker.OnPictureTaken(framed, true, request.OnPickAgain);
                else if (request.IsFromAlbum)
                {
                    if (request.File is null)
                    {
                        masker.OnImagePicking();
                        masker.SetTitle(request.Title);
                        var choice = Devices.PictureChooser.Choose();
                        yield return choice;
                        masker.OnCameraDisabled();
                        request.File = choice.Result;
                    }
                    if (request.File is not { } file) yield break;
                    chosen.Alive()?.Destroy();
                    chosen = Read(file);
                    request.WasUnreadable = chosen is null;
                    if (chosen is null) yield break;
                    imagePreviewer.OnShowDisplayImage(chosen, OnScreenshotTaken, Leave, request.IsSquare, request.IsPerson, request.Title);
                    imagePreviewer.SetText(request.Title);
                }
                else
                {
                    masker.OnCameraEnabled(true);
                    masker.SetTitle(request.Title);
                }
                yield return Wait.Until(() => request.Photo is not null || wantsAnother);
            }
            while (wantsAnother);
        }
        finally { Close(); }

        void Open()
        {
            masker.onImageConfirmedEvent += Receive;
            ARCamera.OnCloseCameraEvent += Leave;
            ARCamera.OnCloseAlternativeEvent += Leave;
            masker.DisplayUI(false);
            foreach (var part in nameParts) part.Active = request.IsNamed;
            overlay.Show();
            overlay.OnDismissedEvent += Leave; // whoever closes it, the camera doesn't stay behind
        }

        void Close()
        {
            masker.onImageConfirmedEvent -= Receive;
            ARCamera.OnCloseCameraEvent -= Leave;
            ARCamera.OnCloseAlternativeEvent -= Leave;
            chosen.Alive()?.Destroy();
            overlay.OnDismissedEvent -= Leave;
            if (masker.IsGone) return;
            overlay.Dismiss();
            imagePreviewer.Close();
            masker.OnCameraDisabled();
            masker.DismissOverlay();
            if (request.WasUnreadable) unreadableNotice?.Show();
        }

        void Receive(Picture photo) => request.Photo = photo;

        void OnScreenshotTaken(Picture framed) => masker.OnPictureTaken(framed, true, PickAnother);

        void PickAnother() => (request.File, wantsAnother) = (null, true);
    }

    /// <summary>Reads what was chosen from the album, or tells that it can't be shown.</summary>
    public Picture? ReadOrExplain(string file)
    {
        var picture = Read(file);
        if (picture is null) unreadableNotice?.Show();
        return picture;
    }

    /// <summary>Any file can be chosen: it may be no picture at all, or be gone by now.</summary>
    private static Picture? Read(string file)
    {
        try { return Picture.FromFile(File.ReadAllBytes(file)); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"PhotoDesk: {failure.Message}");
            return null;
        }
    }
}
