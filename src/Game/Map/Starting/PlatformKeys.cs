using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>The keys of an external service for each platform, and separate ones for testing.</summary>
public sealed class PlatformKeys : Asset
{
    [Setup] private string serviceName = "";
    [Setup] private string iOSKey = "";
    [Setup] private string androidKey = "";
    [Setup] private bool shouldUseTestAccounts;
    [Setup] private string testIOSKey = "";
    [Setup] private string testAndroidKey = "";

    public bool IsInTestMode => shouldUseTestAccounts;

    public string GetServiceName() => serviceName;

    public string GetAndroidKey() => shouldUseTestAccounts ? testAndroidKey : androidKey;

    public string GetiOSKey() => shouldUseTestAccounts ? testIOSKey : iOSKey;
}
