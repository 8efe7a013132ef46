using Engine;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Overlay = Trellum.UI.Overlay;

namespace Game.Diy.Imaging;

/// <summary>
/// Provides photos: opens the camera or the album, then the screen on which the photo is cut out, and closes all of them in the end.
/// <code>
/// var request = new PhotoRequest(masker) { Title = "Person" };
/// yield return photoTaker.Take(request);
/// if (request.Photo is { } photo) Build(photo);
/// </code>
/// </summary>
public sealed class PhotoTaker : Component, IDialog
{
    private const int MaxSideLength = 2048; // pixels; larger pictures are scaled down, since their frame is smaller
    private const double MessageDelay = 0.2; // seconds; a message is shown if it takes longer

    [Setup] private ImagePreviewer imagePreviewer = null!;
    [Setup] private Overlay? unreadableNotice;
    [Setup] private Overlay? refusalNotice;
    [Setup] private Overlay? pleaseWaitOverlay;
    [Setup] private List<SceneObject> nameParts = []; // the name field on the screen where the photo is cut out

    private Overlay overlay = null!; // has no panel, but receives the back key
    private PhotoRequest request = null!; // the current or last one
    private Picture? chosen; // the picture from the album that is shown in the frame
    private Routine? takeRoutine;
    private Routine? readRoutine;
    private bool isRetrying;
    private bool isFromAlbum;

    private SpriteMasker Masker => request.Masker;

    protected override void OnCreated() => overlay = Get<Overlay>()!;

    /// <summary>Takes a photo. The routine ends when the player has confirmed it or left, after the events of the masker.</summary>
    public Routine Take(PhotoRequest request)
    {
        Leave();
        this.request = request;
        return takeRoutine = StartRoutine(TakePhoto());
    }

    /// <summary>Closes all screens immediately. When this returns, the place is visible again.</summary>
    [Operation]
    public void Leave() => StopRoutine(takeRoutine);

    /// <summary>Switches from the camera to the album, for players whose camera can't be used.</summary>
    [Operation]
    public void SwitchToAlbum()
    {
        isFromAlbum = true;
        isRetrying = true;
    }

    void IDialog.Close() => Leave();

    /// <summary>Reads a picture from the album. A notice tells the player if it can't be read or access was denied.</summary>
    /// <param name="callback">Receives the picture, or null.</param>
    public Routine ReadOrExplain(string? file, Action<Picture?> callback) => StartRoutine(Read(file, picture =>
    {
        if (picture is null) FindNotice(file)?.Show();
        callback(picture);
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
                isRetrying = false;
                if (request.Framed is { } framed) Masker.OnPictureTaken(framed, true, request.OnPickAgain);
                else if (!isFromAlbum) OpenCamera();
                else
                {
                    if (request.File is null)
                    {
                        var choice = OpenAlbum();
                        yield return choice;
                        request.File = choice.Result;
                    }
                    yield return readRoutine = StartRoutine(Read(request.File, picture =>
                    {
                        Masker.OnCameraDisabled(); // only now, or the page behind would appear while the picture is read
                        ShowInFrame(picture);
                    }));
                    if (chosen is null)
                    {
                        notice = FindNotice(request.File);
                        yield break;
                    }
                }
                yield return Wait.Until(() => request.Photo is not null || isRetrying);
            }
            while (isRetrying);
        }
        finally
        {
            Close();
            notice.Alive()?.Show();
        }
    }

    private void Open()
    {
        Masker.onImageConfirmedEvent += OnPhotoConfirmed;
        ARCamera.OnCloseCameraEvent += Leave;
        ARCamera.OnCloseAlternativeEvent += Leave;
        Masker.DisplayUI(false);
        Masker.Subject = request.Subject;
        foreach (var part in nameParts) part.Active = request.IsNamed;
        overlay.Show();
        overlay.OnDismissedEvent += Leave; // stops the camera as well, whatever closes the overlay
    }

    private void Close()
    {
        StopRoutine(readRoutine);
        Masker.onImageConfirmedEvent -= OnPhotoConfirmed;
        ARCamera.OnCloseCameraEvent -= Leave;
        ARCamera.OnCloseAlternativeEvent -= Leave;
        chosen.Alive()?.Destroy();
        overlay.OnDismissedEvent -= Leave;
        if (Masker.IsDestroyed) return;
        overlay.Dismiss();
        imagePreviewer.Close();
        Masker.OnCameraDisabled();
        Masker.DismissOverlay();
    }

    private void OpenCamera()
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

    private void ShowInFrame(Picture? picture)
    {
        chosen.Alive()?.Destroy();
        chosen = picture;
        request.WasUnreadable = request.File is not null && chosen is null;
        if (chosen is null) return;
        var target = request.Subject == PhotoSubject.Face ? nameof(PhotoSubject.Face) : request.Title;
        imagePreviewer.OnShowDisplayImage(chosen, OnScreenshotTaken, Leave, request.IsSquare,
            useCharacterHighlighter: request.Subject == PhotoSubject.Person, target);
        imagePreviewer.SetText(request.Title);
    }

    private void OnPhotoConfirmed(Picture photo) => request.Photo = photo;

    private void OnScreenshotTaken(Picture framed) => Masker.OnPictureTaken(framed, true, PickAnother);

    private void PickAnother()
    {
        request.File = null;
        isRetrying = true;
    }

    /// <summary>
    /// Returns the notice that explains the missing picture, or null if the player chose none.
    /// The system only answers whether access is allowed after a choice.
    /// </summary>
    private Overlay? FindNotice(string? file) =>
        file is not null ? unreadableNotice : Devices.PictureChooser.IsAllowed ? null : refusalNotice;

    /// <summary>Reads a picture in the background. It is destroyed if the routine is stopped meanwhile.</summary>
    private IEnumerator<Wait> Read(string? file, Action<Picture?> callback)
    {
        var load = Loads.Start(() => ReadFile(file));
        var end = Time.Real + MessageDelay;
        var isWanted = true;
        load.Then(picture => { if (!isWanted) picture?.Destroy(); });
        try
        {
            yield return Wait.Until(() => load.IsDone || Time.Real > end);
            if (!load.IsDone) pleaseWaitOverlay?.Show();
            yield return load;
        }
        finally
        {
            isWanted = false;
            if (pleaseWaitOverlay is { IsOverlayActive: true }) pleaseWaitOverlay.Dismiss();
        }
        callback(load.Result);
    }

    /// <summary>Returns null if the file can't be read or is no picture: players can choose any file.</summary>
    private static Picture? ReadFile(string? file)
    {
        try { return file is null ? null : Picture.FromFile(File.ReadAllBytes(file), maxSideLength: MaxSideLength); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"PhotoTaker: The chosen picture can't be read: {failure.Message}");
            return null;
        }
    }
}
