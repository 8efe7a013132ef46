using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Marks items whose surfaces move with them.</summary>
public sealed class DraggableSurfaceHelper : Component;
