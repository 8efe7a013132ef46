using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Marks what two fingers may turn in the scene editor.</summary>
public sealed class TwistRotate : Component;
