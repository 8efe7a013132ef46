using System.Numerics;
using Engine.Objects;

namespace Game.Characters;

/// <summary>Notifies a character when its eating and drinking animations end. Belongs on the part of the body that they move.</summary>
public sealed class CharacterAnimationsInterface : Component
{
    private Character? character;

    protected override void OnCreated() => character = FindAbove<Character>();

    protected override void OnDisabled()
    {
        Object.LocalPosition = Vector3.Zero;
        Object.LocalAngle = 0;
    }

    [Operation]
    public void OnEatingFinished() => character?.OnEdibleConsumed();

    [Operation]
    public void OnDrinkingFinished() => character?.OnDrinkConsumed();
}
