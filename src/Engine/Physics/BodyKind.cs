namespace Engine.Physics;

/// <summary>Whether a body moves. Nothing here falls by itself: what moves is moved by the game.</summary>
public enum BodyKind { Kinematic, Static }
