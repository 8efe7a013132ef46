namespace Game.Behaviours.Furniture;

/// <summary>How a lift is called: up and down, or by the number of the floor.</summary>
public enum ElevatorTransitionType { Arrows, FloorButtons }
