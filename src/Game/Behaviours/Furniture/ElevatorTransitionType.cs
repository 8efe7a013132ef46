namespace Game.Behaviours.Furniture;

/// <summary>How a lift is operated: with arrows up and down, or with a button for each floor.</summary>
public enum ElevatorTransitionType { Arrows, FloorButtons }
