using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Marks things whose surfaces travel with them.</summary>
public sealed class DraggableSurfaceHelper : Component;
