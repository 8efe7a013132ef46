using Engine.Objects;

namespace Game.WorldModel.Hovering;

/// <summary>Says which things react to being held over which places.</summary>
public sealed class HoverChannel : Asset;
