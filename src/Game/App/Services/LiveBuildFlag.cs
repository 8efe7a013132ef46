using Engine.Content;
using Engine.Objects;

namespace Game.App.Services;

/// <summary>Distinguishes released builds from development builds.</summary>
[NotForPacks]
public sealed class LiveBuildFlag : Asset
{
    [Setup] private bool liveBuild;

    public bool IsLiveBuild => liveBuild;
}
