using Engine.Content;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>The settings of the content network.</summary>
[NotForPacks]
public sealed class AddressablesRuntimeData : Asset
{
    [Setup] private string remoteUrl = "";
    [Setup] private string playerVersionOverride = "";

    /// <summary>The address that all names on the content network are appended to, without a trailing slash.</summary>
    public static string RemoteURL { get; private set; } = "";

    public static string PlayerVersionOverride { get; private set; } = "";

    /// <summary>Applies these settings to the content network.</summary>
    public void Initialize()
    {
        RemoteURL = remoteUrl;
        PlayerVersionOverride = playerVersionOverride;
    }
}
