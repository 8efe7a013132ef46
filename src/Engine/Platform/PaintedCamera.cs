using Engine.Drawing;

namespace Engine.Platform;

/// <summary>Takes the place of a webcam: each time it is started it sees the next picture of a folder. A file that lies in the place of the folder is a refusal.</summary>
internal sealed class PaintedCamera(PictureFolder pictures) : ICamera
{
    public string Name => "Painted camera";

    public bool IsFrontFacing => true;

    public bool? IsAllowed => !pictures.IsBlocked;

    public Picture? Picture { get; private set; }

    public void Start(int width = 0, int height = 0)
    {
        if (pictures.Take() is not { } file || Drawing.Picture.FromFile(File.ReadAllBytes(file)) is not { } seen) return;
        if (Picture is null) Picture = seen;
        else Picture.SetPixels(seen.Width, seen.Height, seen.ReadPixels());
    }

    public void Stop() { }
}
