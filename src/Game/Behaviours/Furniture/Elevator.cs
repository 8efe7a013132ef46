using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Cameras;
using Game.WorldModel;

namespace Game.Behaviours.Furniture;

/// <summary>A house's lift: its floors and what more of them are made of. What a ride does is wired to its buttons.</summary>
public sealed class Elevator : Component, IContentChecked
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

    /// <summary>Whoever builds one floor too low, or forgets the way back, would send people into the ground or leave them upstairs.</summary>
    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        foreach (var (floor, above) in floors.Zip(floors.Skip(1)))
        {
            var distance = above.Object.Position.Y - floor.Object.Position.Y;
            if (MathF.Abs(distance - distanceBetweenTwoFloors) > Tolerances.Sum) yield return $"{above.Path} is {distance} above {floor.Path}, not {distanceBetweenTwoFloors}";
            if (floor.aboveFloor != above || above.belowFloor != floor) yield return $"{floor.Path} and {above.Path} don't know of each other";
            if (TransitionType == ElevatorTransitionType.Arrows && (floor.aboveButton is null || above.belowButton is null)) yield return $"Between {floor.Path} and {above.Path} a button is missing";
        }
    }
}
