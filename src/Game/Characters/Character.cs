using Engine.Objects;

namespace Game.Characters;

/// <summary>A person of the doll's house.</summary>
public class Character : Component
{
    /// <summary>How far in front of a person's own parts the things lie that stand on what she carries.</summary>
    public const int snappableSortingOrderOffset = 50;

    /// <summary>Someone took a thing in her hand.</summary>
    public static event Action<Character, SceneObject>? OnHoldEvent;

    /// <summary>Someone ate a thing.</summary>
    public static event Action<Character, SceneObject>? OnEdibleConsumedEvent;

    public void Hold(SceneObject thing) => OnHoldEvent.Raise(this, thing);

    public void Consume(SceneObject edible) => OnEdibleConsumedEvent.Raise(this, edible);
}
