using Engine.Drawing;

namespace Engine.Platform;

/// <summary>
/// A stand-in for a webcam, which shows the next picture of a folder each time it is started.
/// If there is a file in place of the folder, the game may not use the camera.
/// </summary>
internal sealed class FolderCamera(PictureFolder pictures) : ICamera
{
    public string Name => "Painted camera";

    public bool IsFrontFacing => true;

    public bool? IsAllowed => !pictures.IsBlocked;

    public Picture? Picture { get; private set; }

    public void Start(int width = 0, int height = 0)
    {
        if (pictures.Take() is not { } file || Drawing.Picture.FromFile(File.ReadAllBytes(file)) is not { } loaded) return;
        if (Picture is null) Picture = loaded;
        else Picture.SetPixels(loaded.Width, loaded.Height, loaded.ReadPixels());
    }

    public void Stop() { }
}
