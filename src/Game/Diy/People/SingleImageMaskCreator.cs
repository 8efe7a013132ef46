using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Makes a character from one photo, which a single mask for the whole body cuts out.</summary>
public sealed class SingleImageMaskCreator : Component
{
    [Setup] private Image SingleImageMaskGO = null!; // opaque where the photo is removed
    [Setup] private Image pickedImage = null!; // shows the mask over a picture from the album
    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private MaskWithBGRemoverMasker spriteMasker = null!;
    [Setup] private SpriteMaskerScreenShot spriteMaskerScreenShot = null!;
    [Setup] private List<SceneObject> objectsToHide = []; // hidden while the photo is taken

    private Routine? photographRoutine;

    [Operation]
    public void EnableSingleImageMaskCreator()
    {
        if (photographRoutine is null or { IsDone: true }) photographRoutine = StartRoutine(Photograph());
    }

    /// <summary>Ends without making a character.</summary>
    [Operation]
    public void DisableSingleImageMaskCreator() => photoTaker.Leave();

    public void SendToSpriteMaskerScreenShot(Picture photo) => spriteMaskerScreenShot.OnConfirm(photo);

    private IEnumerator<Wait> Photograph()
    {
        var request = new PhotoRequest(spriteMasker)
        {
            Title = V3B.Title, IsFromAlbum = !ARCamera.IsAvailable, IsNamed = true, Subject = PhotoSubject.Person
        };
        spriteMasker.SetMask(SingleImageMaskGO.Picture!);
        spriteMaskerScreenShot.BeginNaming();
        spriteMaskerScreenShot.GenerateName();
        SwitchCameraView(true);
        try
        {
            yield return photoTaker.Take(request);
            if (request.Photo is { } photo) SendToSpriteMaskerScreenShot(photo);
        }
        finally
        {
            SwitchCameraView(false);
            spriteMaskerScreenShot.EndNaming();
        }
    }

    private void SwitchCameraView(bool isOn)
    {
        pickedImage.Picture = SingleImageMaskGO.Picture;
        SingleImageMaskGO.Object.Show(isOn);
        foreach (var hidden in objectsToHide) hidden.Show(!isOn);
    }
}
