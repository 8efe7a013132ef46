using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Marks a game that players have, not only its makers.</summary>
[NotForPacks]
public sealed class LiveBuildFlag : Asset
{
    [Setup] private bool liveBuild;

    public bool IsLiveBuild => liveBuild;
}
