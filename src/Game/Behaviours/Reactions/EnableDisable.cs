using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Shows or hides its own object when told.</summary>
public sealed class EnableDisable : Component
{
    [Operation]
    public void Enable() => Object.Active = true;

    [Operation]
    public void Disable() => Object.Active = false;
}
