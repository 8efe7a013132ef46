using Engine.Content;
using Engine.Objects;

namespace Game.UserScenes;

/// <summary>Says where the content network is.</summary>
[NotForPacks]
public sealed class AddressablesRuntimeData : Asset
{
    [Setup] private string remoteUrl = "";
    [Setup] private string playerVersionOverride = "";

    /// <summary>The address before every name on the content network, without a slash at its end.</summary>
    public static string RemoteURL { get; private set; } = "";

    public static string PlayerVersionOverride { get; private set; } = "";

    /// <summary>Makes this the network that counts.</summary>
    public void Initialize() => (RemoteURL, PlayerVersionOverride) = (remoteUrl, playerVersionOverride);
}
