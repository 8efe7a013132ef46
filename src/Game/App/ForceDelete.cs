using Engine.Objects;

namespace Game.App;

/// <summary>Marks what may be thrown away when its list is cleared.</summary>
public sealed class ForceDelete : Component;
