/*
 * Holds the links from one floor of a lift to its neighbours, buttons and pictures, nearly all of
 * them set up in the scene. Elevator checks the neighbours and the arrow buttons against its own
 * list of floors.
 */
using Engine.Drawing;
using Engine.Objects;
using Game.App.Touch;

namespace Game.Behaviours.Furniture;

/// <summary>One floor of a lift, with its buttons and the floors above and below.</summary>
public sealed class ElevatorFloor : Component
{
    /// <summary>For tools that build lifts. The game itself never calls them.</summary>
    public static Action<ElevatorFloor>? OnFloorButtonAdded;
    public static Action<ElevatorFloor>? OnFloorButtonRemoved;

    /// <summary>
    /// In a lift with arrows, Elevator reports a floor without this button if another floor follows
    /// it in the list.
    /// </summary>
    [Setup] public Tappable? aboveButton { get; private set; }
    [Setup] public Tappable? belowButton { get; private set; }
    /// <summary>
    /// Neighbours must refer to each other: if B follows A in the list, A.aboveFloor is B and
    /// B.belowFloor is A.
    /// </summary>
    [Setup] public ElevatorFloor? aboveFloor { get; private set; }
    [Setup] public ElevatorFloor? belowFloor { get; private set; }
    [Setup] public MoveOverlappingCharacters? moveOverlappingCharacters { get; private set; }
    [Setup] public Picture? presetWhiteBG { get; private set; }
    [Setup] public Picture? whiteBG { get; private set; }
    [Setup] public Picture? floorButtonSprite { get; private set; }
    [Setup] public Picture? currentFloorSprite { get; private set; }
    [Setup] public SceneObject? floorButtonsParent { get; private set; }
    [Setup] public SceneObject? floorButtonTemplate { get; private set; }
    [Setup] public SceneObject? currentFloorButtonTemplate { get; private set; }

    public Picture? WhiteBG => presetWhiteBG;

    public Dictionary<ElevatorFloor, ElevatorFloorButton> elevatorFloorButtonMap { get; } = [];
}
