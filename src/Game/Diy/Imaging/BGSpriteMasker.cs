using Engine.Drawing;
using Engine.Objects;
using Game.App;

namespace Game.Diy.Imaging;

/// <summary>The screen on which a photo becomes a wall or a floor. It is only brightened, nothing is cut away.</summary>
public sealed class BGSpriteMasker : SpriteMasker
{
    [Setup] private SceneObject? bg; // hidden once there is a photo
    [Setup] private List<SceneObject> uiToHide = [];

    /// <summary>Opens the camera without hiding the place's buttons.</summary>
    [Operation]
    public void StartCapture()
    {
        WaitForPhoto();
        arCamerHandler.Enable();
    }

    public override void OnCameraEnabled(bool showCameraWarning)
    {
        ShowInterface(false);
        base.OnCameraEnabled(showCameraWarning);
    }

    public override void OnCameraDisabled()
    {
        ShowInterface(true);
        base.OnCameraDisabled();
    }

    public override void OnPictureTaken(Picture texture2D, bool isPickedImage, Action? OnRePickImage)
    {
        bg?.Active = false;
        ShowInterface(false); // OnCameraEnabled isn't called for pictures from the album
        base.OnPictureTaken(texture2D, false, null);
        closeButton.Interactable = true; // a question about a toy may have left it disabled
        UpdateConfirmButton();
    }

    protected override void EnableCamera(bool showCameraWarning) => arCamerHandler.Enable();

    protected override void UpdateImage(bool checkRemovedFactor)
    {
        ResetWorkingCopy();
        Brighten();
        ShowWorkingCopy();
    }

    private void ShowInterface(bool isShown)
    {
        foreach (var part in uiToHide) part.Show(isShown);
    }
}
