namespace Engine.Physics;

/// <summary>Whether a body can move. There is no simulated gravity: only the game moves bodies.</summary>
public enum BodyKind { Kinematic, Static }
