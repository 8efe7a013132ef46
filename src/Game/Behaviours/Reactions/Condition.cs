using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Something that is either true or false. Set <see cref="Result"/>, then call <see cref="ConditionChanged"/>.</summary>
public class Condition : Component
{
    public event Action? OnConditionUpdated;

    public bool Result { get; set; }

    [Operation]
    public virtual void ConditionChanged() => OnConditionUpdated.Raise();
}
