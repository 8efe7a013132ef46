using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Marks what may be moved with the finger in the scene editor.</summary>
public sealed class DragTranslate : Component;
