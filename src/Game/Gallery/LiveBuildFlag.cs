using Engine.Objects;

namespace Game.Gallery;

/// <summary>Marks a game that players have, not only its makers.</summary>
public sealed class LiveBuildFlag : Asset
{
    [Setup] public bool liveBuild { get; private set; }
}
