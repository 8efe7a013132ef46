using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Says which things react to being held over which places.</summary>
public sealed class HoverChannel : Asset;
