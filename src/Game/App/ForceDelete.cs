using Engine.Objects;

namespace Game.App;

/// <summary>A marker for use in content. It has no effect in the game.</summary>
public sealed class ForceDelete : Component;
