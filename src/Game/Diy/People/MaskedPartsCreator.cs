using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Photographs a character part by part. Each part has a mask that is shown in the viewfinder and cuts the photo.</summary>
public abstract class MaskedPartsCreator : Component
{
    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private MaskWithBGRemoverMasker spriteMasker = null!;
    [Setup] private MultipleSpriteMaskerScreenShot multipleSpriteMasker = null!;
    [Setup] private Image pickedImage = null!; // shows the mask over a picture from the album
    [Setup] private List<SceneObject> objectsToHide = []; // hidden while a mask is shown
    [Setup] private List<SceneObject> skipButtons = []; // shown with the mask

    private Routine? photographRoutine;
    private bool isSkipping;

    /// <summary>The mask that is shown now.</summary>
    protected Image? currentMask { get; private set; }

    /// <summary>Ends without making a character.</summary>
    [Operation]
    public void ResetAndDestroy()
    {
        isSkipping = false;
        photoTaker.Leave();
    }

    /// <summary>Skips the current part, which keeps the template's picture.</summary>
    protected void Skip()
    {
        isSkipping = true;
        photoTaker.Leave();
    }

    protected void PhotographParts(IEnumerable<(string Part, Image Mask)> masks, bool isFromAlbum)
    {
        if (photographRoutine is null or { IsDone: true }) photographRoutine = StartRoutine(PhotographAll(masks, isFromAlbum));
    }

    /// <summary>Called before a part is photographed.</summary>
    protected virtual void OnPartStarted(string part) { }

    protected virtual void OnFinished() { }

    /// <summary>Takes a photo for each part. If the player leaves before the end, no character is made.</summary>
    private IEnumerator<Wait> PhotographAll(IEnumerable<(string Part, Image Mask)> masks, bool isFromAlbum)
    {
        string? file = null; // once a picture from the album was chosen, all further parts are taken from it
        foreach (var (part, mask) in masks)
        {
            isSkipping = false;
            var request = new PhotoRequest(spriteMasker)
            {
                Title = part, IsFromAlbum = isFromAlbum || file is not null || !ARCamera.IsAvailable,
                Subject = PhotoSubject.Person, File = file
            };
            multipleSpriteMasker.setMaskName(part);
            spriteMasker.SetMask(mask.Picture!);
            OnPartStarted(part);
            ShowMask(mask, true);
            try { yield return photoTaker.Take(request); }
            finally { ShowMask(mask, false); }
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

    private void ShowMask(Image mask, bool isShown)
    {
        currentMask = isShown ? mask : null;
        pickedImage.Picture = mask.Picture;
        mask.Object.Show(isShown);
        foreach (var button in skipButtons) button.Show(isShown);
        foreach (var hidden in objectsToHide) hidden.Show(!isShown);
    }
}
