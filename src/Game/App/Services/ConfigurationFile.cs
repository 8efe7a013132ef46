using Engine.Objects;

namespace Game.App.Services;

/// <summary>Takes the place of the makers' remote configuration: a file beside the player's things, with a text for each key.</summary>
public sealed class ConfigurationFile : IRemoteConfiguration
{
    private const string FileName = "remote-configuration.json";

    private Dictionary<string, string> fetched = [];
    private Dictionary<string, string> active = [];

    public Load Fetch(bool isFresh)
    {
        var values = SerDes.Exists(FileName, isPersistentData: true) ? SerDes.Deserialize<Dictionary<string, string>>(FileName, SerDes.EncodingType.JSON) : null;
        fetched = values ?? [];
        return Loads.From(fetched);
    }

    public Load Activate() => Loads.From(active = fetched);

    public string GetText(string key) => active.GetValueOrDefault(key) ?? "";
}
