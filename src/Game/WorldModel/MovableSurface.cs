namespace Game.WorldModel;

/// <summary>A landing place on something that moves.</summary>
public sealed class MovableSurface : Surface;
