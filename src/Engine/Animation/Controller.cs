using Engine.Objects;

namespace Engine.Animation;

/// <summary>States with their clips, and the triggers that lead from one to another.</summary>
public sealed class Controller : Asset
{
}
