namespace Game.WorldModel;

/// <summary>A surface on something that moves.</summary>
public sealed class MovableSurface : Surface;
