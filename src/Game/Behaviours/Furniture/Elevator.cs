using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Cameras;

namespace Game.Behaviours.Furniture;

/// <summary>A house's lift: its floors and what more of them are made of. What a ride does is wired to its buttons.</summary>
public sealed class Elevator : Component
{
    [Setup] public ElevatorTransitionType TransitionType { get; private set; }
    [Setup] public float distanceBetweenTwoFloors { get; private set; } = 25;
    [Setup] public ObservableList<ElevatorFloor> floors { get; private set; } = [];

    /// <summary>A floor of any lift, and those that only one way of calling it needs.</summary>
    [Setup] public SceneObject? floorTemplate { get; private set; }
    [Setup] public SceneObject? arrowsFloorTemplate { get; private set; }
    [Setup] public SceneObject? floorButtonsFloorTemplate { get; private set; }

    [Setup] public Pan? cameraPan { get; private set; }
    [Setup] public Picture? defaultWhiteBG { get; private set; }
}
