using System.Numerics;
using Engine.Drawing;

namespace Game.Diy.AugmentedReality;

/// <summary>Detects floors and pictures in the view of the device's camera.</summary>
public interface IAugmentedReality
{
    event Action<ARState>? StateChanged;

    /// <summary>Raised when pictures were detected, have moved, or were lost.</summary>
    event Action<TrackedImages>? TrackedImagesChanged;

    /// <summary>Raised when a plane was detected, has changed, or was lost.</summary>
    event Action? PlanesChanged;

    ARState State { get; }

    /// <summary>Whether the device supports augmented reality, as far as is known.</summary>
    bool IsSupported => State > ARState.CheckingAvailability;

    /// <summary>Whether pictures can be detected. Some devices detect pictures, but no planes.</summary>
    bool FindsPictures => IsSupported;

    /// <summary>All planes that are tracked now.</summary>
    IReadOnlyList<ARPlane> Planes { get; }

    /// <summary>Casts a ray through the middle of the camera's picture.</summary>
    /// <param name="hits">Receives the hits on all planes, the nearest first. Its previous content is removed.</param>
    void Raycast(List<ARHit> hits);

    /// <summary>Checks whether the device supports augmented reality. The task ends when <see cref="State"/> is known.</summary>
    Task CheckAvailability();

    /// <summary>Adds a picture to those that are searched for.</summary>
    /// <param name="name">Identifies the picture in <see cref="TrackedImages"/>.</param>
    /// <param name="width">The width of the real picture, in metres.</param>
    Task AddImage(string name, Picture picture, float width);

    /// <summary>Searches a picture of the game's own camera. Called in each frame; devices that use another camera ignore it.</summary>
    /// <param name="view">The picture of the game's camera.</param>
    /// <param name="toScene">Converts positions in that picture, from 0, 0 at the lower left to 1, 1, to scene coordinates.</param>
    void SearchPictures(Picture view, in Matrix3x2 toScene) { }
}
