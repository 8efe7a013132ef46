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
    private const int LongestSide = 2048; // pixels: a phone's photo has many more than its frame shows
    private const double ShortWork = 0.2; // seconds; who waits longer is told

    [Setup] private ImagePreviewer imagePreviewer = null!;
    [Setup] private Overlay? unreadableNotice;
    [Setup] private Overlay? refusalNotice;
    [Setup] private Overlay? pleaseWaitOverlay;
    [Setup] private List<SceneObject> nameParts = []; // on the screen where it is cut out

    private Overlay overlay = null!; // has no panel of its own, but the back key finds it
    private PhotoRequest request = null!; // what was asked for last
    private Picture? chosen; // from the album; its frame shows it
    private Routine? taking;
    private Routine? reading;
    private bool wantsAnother;
    private bool isFromAlbum;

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

    /// <summary>Whose camera sleeps finds what was wanted among the own pictures.</summary>
    [Operation]
    public void TurnToAlbum() => (isFromAlbum, wantsAnother) = (true, true);

    void IDialog.Close() => Leave();

    /// <summary>Reads what was chosen from the album. If that can't be shown, or the system lets nobody choose, a notice tells.</summary>
    /// <param name="use">Gets the picture, or nothing.</param>
    public Routine ReadOrExplain(string? file, Action<Picture?> use) => StartRoutine(Read(file, picture =>
    {
        if (picture is null) FindNotice(file)?.Show();
        use(picture);
    }));

    private IEnumerator<Wait> TakePhoto()
    {
        Overlay? notice = null;
        isFromAlbum = request.IsFromAlbum;
        Open();
        try
        {
            do
            {
                wantsAnother = false;
                if (request.Framed is { } framed) Masker.OnPictureTaken(framed, true, request.OnPickAgain);
                else if (!isFromAlbum) LookThroughCamera();
                else
                {
                    if (request.File is null)
                    {
                        var choice = OpenAlbum();
                        yield return choice;
                        Masker.OnCameraDisabled();
                        request.File = choice.Result;
                    }
                    yield return reading = StartRoutine(Read(request.File, LayIntoFrame));
                    if (chosen is null)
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
        Masker.Subject = request.Subject;
        foreach (var part in nameParts) part.Active = request.IsNamed;
        overlay.Show();
        overlay.OnDismissedEvent += Leave; // whoever closes it, the camera doesn't stay behind
    }

    private void Close()
    {
        StopRoutine(reading);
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

    private void LayIntoFrame(Picture? picture)
    {
        chosen.Alive()?.Destroy();
        chosen = picture;
        request.WasUnreadable = request.File is not null && chosen is null;
        if (chosen is null) return;
        var target = request.Subject == PhotoSubject.Face ? nameof(PhotoSubject.Face) : request.Title;
        imagePreviewer.OnShowDisplayImage(chosen, OnScreenshotTaken, Leave, request.IsSquare, useCharacterHighlighter: request.Subject == PhotoSubject.Person, target);
        imagePreviewer.SetText(request.Title);
    }

    private void Receive(Picture photo) => request.Photo = photo;

    private void OnScreenshotTaken(Picture framed) => Masker.OnPictureTaken(framed, true, PickAnother);

    private void PickAnother() => (request.File, wantsAnother) = (null, true);

    /// <summary>Only the answer tells that the system shows no pictures. Whoever just chose none needs no word.</summary>
    private Overlay? FindNotice(string? file) => file is not null ? unreadableNotice : Devices.PictureChooser.IsAllowed ? null : refusalNotice;

    /// <summary>Beside the game, which goes on meanwhile. Whoever leaves gets nothing.</summary>
    private IEnumerator<Wait> Read(string? file, Action<Picture?> use)
    {
        var (reading, end, isWanted) = (Loads.Start(() => ReadFile(file)), Time.Real + ShortWork, true);
        reading.Then(picture => { if (!isWanted) picture?.Destroy(); });
        try
        {
            yield return Wait.Until(() => reading.IsDone || Time.Real > end);
            if (!reading.IsDone) pleaseWaitOverlay?.Show();
            yield return reading;
        }
        finally
        {
            isWanted = false;
            if (pleaseWaitOverlay is { IsOverlayActive: true }) pleaseWaitOverlay.Dismiss();
        }
        use(reading.Result);
    }

    /// <summary>Any file can be chosen: it may be no picture at all, or be gone by now.</summary>
    private static Picture? ReadFile(string? file)
    {
        try { return file is null ? null : Picture.FromFile(File.ReadAllBytes(file), longestSide: LongestSide); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"PhotoDesk: {failure.Message}");
            return null;
        }
    }
}
