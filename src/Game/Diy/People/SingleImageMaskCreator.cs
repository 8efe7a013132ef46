using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;

namespace Game.Diy.People;

/// <summary>Opens the camera behind one window, as large as a whole person. What is seen through it becomes somebody in one piece.</summary>
public sealed class SingleImageMaskCreator : Component
{
    [Setup] private Image SingleImageMaskGO = null!; // what is opaque in it goes
    [Setup] private Image pickedImage = null!; // the same on a picture from the album
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private MaskWithBGRemoverMasker spriteMasker = null!;
    [Setup] private SpriteMaskerScreenShot spriteMaskerScreenShot = null!;
    [Setup] private List<SceneObject> objectsToHide = []; // meanwhile

    private Routine? photographing;

    [Operation]
    public void EnableSingleImageMaskCreator()
    {
        if (photographing is null or { IsDone: true }) photographing = StartRoutine(Photograph());
    }

    /// <summary>Nobody comes of it.</summary>
    [Operation]
    public void DisableSingleImageMaskCreator() => photoDesk.Leave();

    public void SendToSpriteMaskerScreenShot(Picture photo) => spriteMaskerScreenShot.OnConfirm(photo);

    private IEnumerator<Wait> Photograph()
    {
        var request = new PhotoRequest(spriteMasker) { Title = V3B.Title, IsFromAlbum = !ARCamera.IsWithinReach, IsNamed = true, Subject = PhotoSubject.Person };
        spriteMasker.SetMask(SingleImageMaskGO.Picture!);
        spriteMaskerScreenShot.BeginNaming();
        spriteMaskerScreenShot.GenerateName();
        SwitchCameraView(true);
        try
        {
            yield return photoDesk.Take(request);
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
