using Engine.Drawing;
using Engine.Objects;
using Game.App.Touch;

namespace Game.Behaviours.Furniture;

/// <summary>The button in a lift that leads to one floor.</summary>
public sealed class ElevatorFloorButton : Component
{
    /// <summary>For tools that build lifts. The game itself never calls it.</summary>
    public static Action<ElevatorFloorButton>? OnElevatorFloorButtonChanged;

    [Setup] public ElevatorFloor? CorrespondingElevatorFloor { get; private set; }
    [Setup] public Picture? FloorButtonSprite { get; private set; }
    [Setup] public Picture? CurrentFloorSprite { get; private set; }
    [Setup] public Sprite? spriteRenderer { get; private set; }
    [Setup] public Tappable? tappable { get; private set; }
}
