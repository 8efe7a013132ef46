using Engine.Drawing;

namespace Engine.Platform;

/// <summary>A webcam.</summary>
public interface ICamera
{
    string Name { get; }

    /// <summary>Whether the camera faces the player.</summary>
    bool IsFrontFacing { get; }

    /// <summary>Whether the game may use the camera; null before that is known.</summary>
    bool? IsAllowed { get; }

    /// <summary>The latest picture, or null before the first one. Later pictures replace the pixels of the same object.</summary>
    Picture? Picture { get; }

    /// <summary>Starts the camera. The first picture follows in a later frame.</summary>
    /// <param name="width">The desired width. The camera uses the nearest size that it has, or its default for 0.</param>
    void Start(int width = 0, int height = 0);

    /// <summary>Stops the camera. The last picture stays available.</summary>
    void Stop();
}
