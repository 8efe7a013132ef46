using Engine.Drawing;

namespace Engine.Platform;

/// <summary>A webcam.</summary>
public interface ICamera
{
    string Name { get; }

    /// <summary>Looks at the player.</summary>
    bool IsFrontFacing { get; }

    /// <summary>Whether the player lets the game look; null as long as the question is open.</summary>
    bool? IsAllowed { get; }

    /// <summary>What it sees now, or null before the first picture has come. Always the same picture, with new pixels.</summary>
    Picture? Picture { get; }

    /// <summary>Begins to look; the first picture comes in a later frame.</summary>
    /// <param name="width">The size that is wished for; the camera takes the nearest it has. 0 leaves it to the camera.</param>
    void Start(int width = 0, int height = 0);

    /// <summary>Stops looking. The last picture stays.</summary>
    void Stop();
}
