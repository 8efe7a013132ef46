using System.Numerics;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Stands on the part of a person that clips move, and tells her when a meal is over.</summary>
public sealed class CharacterAnimationsInterface : Component
{
    private Character? character;

    protected override void OnCreated() => character = FindAbove<Character>();

    protected override void OnDisabled() => (Object.LocalPosition, Object.LocalAngle) = (Vector3.Zero, 0);

    [Operation]
    public void OnEatingFinished() => character?.OnEdibleConsumed();

    [Operation]
    public void OnDrinkingFinished() => character?.OnDrinkConsumed();
}
