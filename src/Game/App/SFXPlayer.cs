/*
 * Keeps a mute flag that others can read but change only through the two operations.
 */
using Engine.Objects;

namespace Game.App;

/// <summary>The sounds of one thing.</summary>
public sealed class SFXPlayer : Component
{
    public bool IsMuted { get; private set; }

    [Operation]
    public void Mute() => IsMuted = true;

    [Operation]
    public void Unmute() => IsMuted = false;
}
