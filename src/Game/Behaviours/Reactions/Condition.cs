using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>One fact about the room, true or not. Whoever knows it sets the result and says that it changed.</summary>
public class Condition : Component
{
    public event Action? OnConditionUpdated;

    public bool Result { get; set; }

    [Operation]
    public virtual void ConditionChanged() => OnConditionUpdated.Raise();
}
