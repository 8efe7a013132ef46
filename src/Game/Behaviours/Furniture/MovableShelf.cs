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
        var top = GetHeight(upperThreshold);
        var bottom = GetHeight(lowerThreshold);
        // The distance by which the shelf has gone too far is kept.
        // Otherwise, a slow frame would make the distances between shelves uneven permanently.
        var jump = top < 0 ? bottom - top : bottom > 0 ? top - bottom : 0;
        Object.Position = new Vector3(Vector2.Transform(new Vector2(0, jump), Object.ToWorld), 0);
        var isInWindow = GetHeight(upperVisibilityThreshold) > 0 && GetHeight(lowerVisibilityThreshold) < 0;
        SetClosed(!isInWindow);
    }

    /// <summary>Returns by how much something is above the shelf, along furniture that the player may have turned.</summary>
    private float GetHeight(SceneObject threshold) => Vector2.Transform(threshold.Position.Flat(), Object.FromWorld).Y;

    private void SetClosed(bool isClosed)
    {
        if (IsClosed == isClosed) return;
        IsClosed = isClosed;
        Get<Surface>()?.Collider.Enabled = !isClosed;
        Covers.Update(Object);
    }
}
