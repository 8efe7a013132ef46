using Engine.Objects;

namespace Game.WorldModel.Hovering;

/// <summary>Determines which items react to being held over which hover points.</summary>
public sealed class HoverChannel : Asset;
