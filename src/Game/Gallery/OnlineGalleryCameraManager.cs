using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Gallery;

/// <summary>
/// Shows the gallery with the camera of the place below it.
/// That place is drawn once, as a picture, and again when the window's size changes.
/// </summary>
public sealed class OnlineGalleryCameraManager : Component
{
    [Setup] private SceneObject defaultCamera = null!; // used if there is no place below the gallery
    [Setup] private Image backdrop = null!;

    private Picture? placePicture;

    protected override void OnCreated()
    {
        defaultCamera.Active = false;
        if (Camera.Main is null) defaultCamera.Active = true;
        else StartRoutine(FollowWindow());
    }

    protected override void OnDestroyed() => placePicture?.Destroy();

    private IEnumerator<Wait> FollowWindow()
    {
        while (true)
        {
            var size = Screen.Size;
            var old = placePicture;
            backdrop.Picture = placePicture = Camera.Main?.Capture((int)size.X, (int)size.Y, withInterface: false);
            old?.Destroy();
            yield return Wait.Until(() => Screen.Size != size);
        }
    }
}
