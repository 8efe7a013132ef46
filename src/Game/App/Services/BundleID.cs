using Engine.Objects;

namespace Game.App.Services;

/// <summary>Identifies another game from the same developer.</summary>
public sealed class BundleID : Component
{
    [Setup] private string gameName = "";
    [Setup] private string androidBundleID = "";

    public string GetGameName() => gameName;

    /// <summary>Returns the game's identifier in the store.</summary>
    public string GetBundleID() => androidBundleID;
}
