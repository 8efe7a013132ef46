using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Lets interactions show or hide the object.</summary>
public sealed class EnableDisable : Component
{
    [Operation]
    public void Enable() => Object.Active = true;

    [Operation]
    public void Disable() => Object.Active = false;
}
