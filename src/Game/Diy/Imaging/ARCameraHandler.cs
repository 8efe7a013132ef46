using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Opens and closes the screen of the camera beside it.</summary>
public sealed class ARCameraHandler : Component
{
    [Setup] private SceneObject screen = null!;

    public void EnableCamera(bool showCameraWarning)
    {
        screen.Active = true;
        Get<ARCamera>()!.EnableCamera(showCameraWarning);
    }

    /// <summary>The same for photos of walls and floors.</summary>
    public void Enable() => EnableCamera(true);

    public void DisableCamera()
    {
        screen.Active = false;
        OnDisabledFromTutorial();
    }

    public void OnDisabledFromTutorial() => Get<ARCamera>()!.DisableCamera();
}
