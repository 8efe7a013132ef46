using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Marks what two fingers may make larger and smaller in the scene editor.</summary>
public sealed class PinchScale : Component;
