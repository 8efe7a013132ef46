namespace Game.WorldModel;

/// <summary>A ground that moves, such as a lift's.</summary>
public sealed class MovableFloor : Floor;
