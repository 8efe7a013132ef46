using Engine.Content;
using Engine.Objects;
using Engine.Platform;

namespace Game.Map.GrownUps;

/// <summary>A link to a web page.</summary>
[NotForPacks]
public sealed class Hyperlink : Component
{
    [Setup] private bool usePlatformSpecificURLs;
    [Setup] private string url = "";
    [Setup] private string androidURL = "";

    public string URL { get => url; set => url = value; }

    public bool UsesPlatformSpecificURL => usePlatformSpecificURLs;

    /// <summary>Opens the page in the default browser.</summary>
    [Operation]
    public void Open() => Devices.Links.Open(usePlatformSpecificURLs ? androidURL : url);
}
