using System.Numerics;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Behaviours.Furniture;

/// <summary>One shelf of a lift: it goes round and round, and only in the window can anything be put on it or taken off.</summary>
public sealed class MovableShelf : Component, ICover
{
    /// <summary>Out of sight: nobody can take what he doesn't see.</summary>
    public bool IsShut { get; private set; }

    bool ICover.AllowsRecipes => true;

    /// <summary>Takes a shelf that has left the loop at one end back in at the other, and opens or closes it.</summary>
    public void Check(SceneObject upperThreshold, SceneObject lowerThreshold, SceneObject upperVisibilityThreshold, SceneObject lowerVisibilityThreshold)
    {
        var at = Object.Position;
        var (top, bottom) = (upperThreshold.Position.Y, lowerThreshold.Position.Y);
        // It keeps what it has gone too far, or a slow frame would leave the shelves at uneven distances for good.
        if (at.Y > top) at.Y += bottom - top;
        else if (at.Y < bottom) at.Y += top - bottom;
        Object.Position = new Vector3(at.X, at.Y, 0);
        Switch(at.Y < upperVisibilityThreshold.Position.Y && at.Y > lowerVisibilityThreshold.Position.Y);
    }

    private void Switch(bool on)
    {
        if (IsShut != on) return;
        IsShut = !on;
        Get<Surface>()?.Collider.Enabled = on;
        Covers.Update(Object);
    }
}
