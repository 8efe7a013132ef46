using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>A finger on the screen, from the moment it goes down until it is lifted.</summary>
public sealed class Press
{
    internal Press(SceneObject? target, Vector2 position) => (Target, Start, Position) = (target, position, position);

    /// <summary>What was pressed: the topmost interface node there, or else the thing with the nearest collider.</summary>
    public SceneObject? Target { get; }

    /// <summary>Where it went down, in pixels from the lower left.</summary>
    public Vector2 Start { get; }

    /// <summary>Where it is now, in pixels from the lower left.</summary>
    public Vector2 Position { get; internal set; }

    /// <summary>How far it moved since the last frame, in pixels.</summary>
    public Vector2 Delta { get; internal set; }

    /// <summary>Where it is in the world.</summary>
    public Vector2 WorldPosition => Camera.Main?.ScreenToWorld(Position) ?? default;

    /// <summary>It has gone further than the threshold, and something follows it.</summary>
    public bool IsDrag { get; internal set; }

    /// <summary>It ended because the game lost the finger, not because the player lifted it.</summary>
    public bool WasCancelled { get; internal set; }
}
