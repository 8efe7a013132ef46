using Engine.Objects;

namespace Game.App.Services;

/// <summary>Says which of the makers' games an entry stands for.</summary>
public sealed class BundleID : Component
{
    [Setup] private string gameName = "";
    [Setup] private string androidBundleID = "";

    public string GetGameName() => gameName;

    /// <summary>The game's identifier in the store.</summary>
    public string GetBundleID() => androidBundleID;
}
