namespace Game.WorldModel;

/// <summary>A floor that moves, such as that of a lift.</summary>
public sealed class MovableFloor : Floor;
