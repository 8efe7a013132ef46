using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Cameras;
using Game.WorldModel;

namespace Game.Behaviours.Furniture;

/// <summary>The lift of a house: its floors, and templates for more of them. What happens during a ride is set up at its buttons.</summary>
public sealed class Elevator : Component, IContentChecked
{
    [Setup] public ElevatorTransitionType TransitionType { get; private set; }
    [Setup] public float distanceBetweenTwoFloors { get; private set; } = 25;
    [Setup] public ObservableList<ElevatorFloor> floors { get; private set; } = [];

    /// <summary>The template of a floor for any lift, followed by those for lifts with arrows and with floor buttons.</summary>
    [Setup] public SceneObject? floorTemplate { get; private set; }
    [Setup] public SceneObject? arrowsFloorTemplate { get; private set; }
    [Setup] public SceneObject? floorButtonsFloorTemplate { get; private set; }

    [Setup] public Pan? cameraPan { get; private set; }
    [Setup] public Picture? defaultWhiteBG { get; private set; }

    /// <summary>Reports wrong distances and missing links between floors, by which characters would get stuck.</summary>
    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        foreach (var (floor, above) in floors.Zip(floors.Skip(1)))
        {
            var distance = above.Object.Position.Y - floor.Object.Position.Y;
            if (MathF.Abs(distance - distanceBetweenTwoFloors) > Tolerances.Rounding)
                yield return $"{above.Path} is {distance} above {floor.Path}, not {distanceBetweenTwoFloors}";
            if (floor.aboveFloor != above || above.belowFloor != floor)
                yield return $"{floor.Path} and {above.Path} don't refer to each other";
            if (TransitionType == ElevatorTransitionType.Arrows && (floor.aboveButton is null || above.belowButton is null))
                yield return $"Between {floor.Path} and {above.Path} a button is missing";
        }
    }
}
