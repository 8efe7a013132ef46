using Engine.Objects;

namespace Game.Characters;

/// <summary>Who greets whom, and how. Filled when people learn to greet.</summary>
public sealed class CharInteractionsMap : Asset
{
    public void Initialize() { }
}
