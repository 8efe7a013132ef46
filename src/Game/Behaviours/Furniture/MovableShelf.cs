using System.Numerics;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Behaviours.Furniture;

/// <summary>One of several <see cref="MovableShelves"/>. Items can be put on it or taken off only while it is in the window.</summary>
public sealed class MovableShelf : Component, ICover
{
    /// <summary>Whether the shelf is outside the window, where it can be neither seen nor used.</summary>
    public bool IsClosed { get; private set; }

    bool ICover.AllowsRecipes => true;

    /// <summary>Moves a shelf that has left the loop at one end to the other, and makes it usable only while it is in the window.</summary>
    public void Check(
        SceneObject upperThreshold, SceneObject lowerThreshold,
        SceneObject upperVisibilityThreshold, SceneObject lowerVisibilityThreshold)
    {
        var position = Object.Position;
        var top = upperThreshold.Position.Y;
        var bottom = lowerThreshold.Position.Y;
        // The distance by which the shelf has gone too far is kept.
        // Otherwise, a slow frame would make the distances between shelves uneven permanently.
        if (position.Y > top) position.Y += bottom - top;
        else if (position.Y < bottom) position.Y += top - bottom;
        Object.Position = new Vector3(position.X, position.Y, 0);
        var isInWindow = position.Y < upperVisibilityThreshold.Position.Y && position.Y > lowerVisibilityThreshold.Position.Y;
        SetClosed(!isInWindow);
    }

    private void SetClosed(bool isClosed)
    {
        if (IsClosed == isClosed) return;
        IsClosed = isClosed;
        Get<Surface>()?.Collider.Enabled = !isClosed;
        Covers.Update(Object);
    }
}
