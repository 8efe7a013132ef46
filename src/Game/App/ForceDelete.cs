using Engine.Objects;

namespace Game.App;

/// <summary>Marks objects that may be deleted when their list is cleared.</summary>
public sealed class ForceDelete : Component;
