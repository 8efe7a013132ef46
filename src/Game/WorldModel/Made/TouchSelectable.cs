using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Marks what a tap may choose in the scene editor.</summary>
public sealed class TouchSelectable : Component;
