using Engine;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Overlay = Trellum.UI.Overlay;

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
    [Setup] private Overlay? unreadableNotice;
    [Setup] private Overlay? refusalNotice;
    [Setup] private List<SceneObject> nameParts = []; // on the screen where it is cut out

    private Overlay overlay = null!; // has no panel of its own, but the back key finds it
    private PhotoRequest request = null!; // what was asked for last
    private Picture? chosen; // from the album; its frame shows it
    private Routine? taking;
    private bool wantsAnother;

    private SpriteMasker Masker => request.Masker;

    protected override void OnCreated() => overlay = Get<Overlay>()!;

    /// <summary>Ends when the player has confirmed a photo, or left. Who listens to the masker's own events hears them before.</summary>
    public Routine Take(PhotoRequest request)
    {
        Leave();
        this.request = request;
        return taking = StartRoutine(TakePhoto());
    }

    /// <summary>Puts everything away at once. The room is there again when this returns.</summary>
    [Operation]
    public void Leave() => StopRoutine(taking);

    void IDialog.Close() => Leave();

    /// <summary>Reads what was chosen from the album. If that can't be shown, or the system lets nobody choose, a notice tells.</summary>
    public Picture? ReadOrExplain(string? file)
    {
        var picture = Read(file);
        if (picture is null) FindNotice(file)?.Show();
        return picture;
    }

    private IEnumerator<Wait> TakePhoto()
    {
        Overlay? notice = null;
        Open();
        try
        {
            do
            {
                wantsAnother = false;
                if (request.Framed is { } framed) Masker.OnPictureTaken(framed, true, request.OnPickAgain);
                else if (!request.IsFromAlbum) LookThroughCamera();
                else
                {
                    if (request.File is null)
                    {
                        var choice = OpenAlbum();
                        yield return choice;
                        Masker.OnCameraDisabled();
                        request.File = choice.Result;
                    }
                    if (!LayIntoFrame())
                    {
                        notice = FindNotice(request.File);
                        yield break;
                    }
                }
                yield return Wait.Until(() => request.Photo is not null || wantsAnother);
            }
            while (wantsAnother);
        }
        finally
        {
            Close();
            notice.Alive()?.Show();
        }
    }

    private void Open()
    {
        Masker.onImageConfirmedEvent += Receive;
        ARCamera.OnCloseCameraEvent += Leave;
        ARCamera.OnCloseAlternativeEvent += Leave;
        Masker.DisplayUI(false);
        Masker.IsForPeople = request.IsPerson;
        foreach (var part in nameParts) part.Active = request.IsNamed;
        overlay.Show();
        overlay.OnDismissedEvent += Leave; // whoever closes it, the camera doesn't stay behind
    }

    private void Close()
    {
        Masker.onImageConfirmedEvent -= Receive;
        ARCamera.OnCloseCameraEvent -= Leave;
        ARCamera.OnCloseAlternativeEvent -= Leave;
        chosen.Alive()?.Destroy();
        overlay.OnDismissedEvent -= Leave;
        if (Masker.IsGone) return;
        overlay.Dismiss();
        imagePreviewer.Close();
        Masker.OnCameraDisabled();
        Masker.DismissOverlay();
    }

    private void LookThroughCamera()
    {
        Masker.OnCameraEnabled(true);
        Masker.SetTitle(request.Title);
    }

    private Load<string?> OpenAlbum()
    {
        Masker.OnImagePicking();
        Masker.SetTitle(request.Title);
        return Devices.PictureChooser.Choose();
    }

    /// <summary>False if there is nothing to be framed.</summary>
    private bool LayIntoFrame()
    {
        chosen.Alive()?.Destroy();
        chosen = Read(request.File);
        request.WasUnreadable = request.File is not null && chosen is null;
        if (chosen is null) return false;
        imagePreviewer.OnShowDisplayImage(chosen, OnScreenshotTaken, Leave, request.IsSquare, request.IsPerson, request.Title);
        imagePreviewer.SetText(request.Title);
        return true;
    }

    private void Receive(Picture photo) => request.Photo = photo;

    private void OnScreenshotTaken(Picture framed) => Masker.OnPictureTaken(framed, true, PickAnother);

    private void PickAnother() => (request.File, wantsAnother) = (null, true);

    /// <summary>Only the answer tells that the system shows no pictures. Whoever just chose none needs no word.</summary>
    private Overlay? FindNotice(string? file) => file is not null ? unreadableNotice : Devices.PictureChooser.IsAllowed ? null : refusalNotice;

    /// <summary>Any file can be chosen: it may be no picture at all, or be gone by now.</summary>
    private static Picture? Read(string? file)
    {
        try { return file is null ? null : Picture.FromFile(File.ReadAllBytes(file)); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"PhotoDesk: {failure.Message}");
            return null;
        }
    }
}
