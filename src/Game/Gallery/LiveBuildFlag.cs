using Engine.Objects;

namespace Game.Gallery;

/// <summary>Marks a game that players have, not only its makers.</summary>
public sealed class LiveBuildFlag : Asset
{
    [Setup] private bool liveBuild;

    public bool IsLiveBuild => liveBuild;
}
