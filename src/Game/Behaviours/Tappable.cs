/*
 * Lets an operation switch this component off by clearing its Enabled flag.
 */
using Engine.Objects;

namespace Game.Behaviours;

/// <summary>Answers a tap.</summary>
public sealed class Tappable : Component
{
    [Operation]
    public void Disable() => Enabled = false;
}
