using System.Numerics;
using Engine.Drawing;

namespace Game.Diy.AugmentedReality;

/// <summary>What a device can do that finds floors and pictures in its camera's view.</summary>
public interface IAugmentedReality
{
    event Action<ARState>? StateChanged;

    /// <summary>Some of the pictures that it looks for came into view, moved, or went.</summary>
    event Action<TrackedImages>? TrackedImagesChanged;

    /// <summary>A plane was found, grew, or went.</summary>
    event Action? PlanesChanged;

    ARState State { get; }

    /// <summary>Whether it can, as far as is known.</summary>
    bool IsSupported => State > ARState.CheckingAvailability;

    /// <summary>Some devices find pictures, but no floors.</summary>
    bool FindsPictures => IsSupported;

    /// <summary>All floors, tables and walls that it sees now.</summary>
    IReadOnlyList<ARPlane> Planes { get; }

    /// <summary>Looks straight ahead, through the middle of the camera's picture.</summary>
    /// <param name="hits">Gets what it meets of all planes, the nearest first, in place of what was in there.</param>
    void Raycast(List<ARHit> hits);

    /// <summary>Finds out whether this device can; ends when that is known.</summary>
    Task CheckAvailability();

    /// <summary>From now on it looks for a picture, too.</summary>
    /// <param name="name">What it is called when it is found.</param>
    /// <param name="width">Of the picture in the player's room, in metres.</param>
    Task AddImage(string name, Picture picture, float width);

    /// <summary>Each frame in which pictures are looked for. Some devices have no camera but the game's.</summary>
    /// <param name="view">What the game's camera sees.</param>
    /// <param name="toScene">Where that is shown: from its lower left, 0, 0, to 1, 1.</param>
    void Look(Picture view, in Matrix3x2 toScene) { }
}
