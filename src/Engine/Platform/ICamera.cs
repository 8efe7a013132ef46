using SkiaSharp;

namespace Engine.Platform;

/// <summary>A webcam.</summary>
public interface ICamera
{
    string Name { get; }

    /// <summary>Looks at the player.</summary>
    bool IsFrontFacing { get; }

    /// <summary>Whether the player lets the game look; null as long as the question is open.</summary>
    bool? IsAllowed { get; }

    /// <summary>What it sees, or null before the first picture has come. Always the same bitmap, drawn over with each new picture.</summary>
    SKBitmap? Picture { get; }

    /// <summary>Goes up by one with every new picture.</summary>
    int PictureNumber { get; }

    /// <summary>Begins to look; pictures come from a later frame on.</summary>
    /// <param name="width">The size that is wished for; the camera takes the nearest it has. 0 leaves it to the camera.</param>
    void Start(int width = 0, int height = 0);

    void Stop();
}
