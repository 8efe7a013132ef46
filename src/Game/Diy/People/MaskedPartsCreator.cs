using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Photographs somebody part by part. Each part has a window of its shape, which lies on the camera's picture and cuts the photo.</summary>
public abstract class MaskedPartsCreator : Component
{
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private MaskWithBGRemoverMasker spriteMasker = null!;
    [Setup] private MultipleSpriteMaskerScreenShot multipleSpriteMasker = null!;
    [Setup] private Image pickedImage = null!; // the window that lies on a picture from the album
    [Setup] private List<SceneObject> objectsToHide = []; // while a window is up
    [Setup] private List<SceneObject> skipButtons = []; // shown meanwhile

    private Routine? walking;
    private bool isSkipping;

    /// <summary>The window on the screen.</summary>
    protected Image? currentWindow { get; private set; }

    /// <summary>Nobody comes of it.</summary>
    [Operation]
    public void ResetAndDestroy()
    {
        isSkipping = false;
        photoDesk.Leave();
    }

    /// <summary>This part stays paper.</summary>
    protected void Skip()
    {
        isSkipping = true;
        photoDesk.Leave();
    }

    protected void Walk(IEnumerable<(string Part, Image Window)> windows, bool isFromAlbum)
    {
        if (walking is null or { IsDone: true }) walking = StartRoutine(PhotographAll(windows, isFromAlbum));
    }

    /// <summary>The next part is photographed.</summary>
    protected virtual void OnPart(string part) { }

    protected virtual void OnFinished() { }

    /// <summary>Who goes back wants nobody.</summary>
    private IEnumerator<Wait> PhotographAll(IEnumerable<(string Part, Image Window)> windows, bool isFromAlbum)
    {
        string? file = null; // once it was chosen from the album, all parts are in one picture
        foreach (var (part, window) in windows)
        {
            isSkipping = false;
            var request = new PhotoRequest(spriteMasker) { Title = part, IsFromAlbum = isFromAlbum || file is not null || !ARCamera.IsWithinReach, Subject = PhotoSubject.Person, File = file };
            multipleSpriteMasker.setMaskName(part);
            spriteMasker.SetMask(window.Picture!);
            OnPart(part);
            ShowWindow(window, true);
            try { yield return photoDesk.Take(request); }
            finally { ShowWindow(window, false); }
            file = request.File;
            if (request.Photo is { } photo) multipleSpriteMasker.AddSprite(photo);
            else if (!isSkipping)
            {
                multipleSpriteMasker.ResetAndDestroy();
                yield break;
            }
        }
        OnFinished();
        multipleSpriteMasker.OnCharacterCreated();
    }

    private void ShowWindow(Image window, bool isShown)
    {
        currentWindow = isShown ? window : null;
        pickedImage.Picture = window.Picture;
        window.Object.Show(isShown);
        foreach (var button in skipButtons) button.Show(isShown);
        foreach (var hidden in objectsToHide) hidden.Show(!isShown);
    }
}
