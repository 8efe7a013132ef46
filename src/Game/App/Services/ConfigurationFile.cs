/*
 * Values pass through two stages: a fetch reads the file into a pending result, and only
 * activation makes that result visible to readers. Until then, texts come from the previously
 * active values.
 */
using System.Text.Json;
using Engine.Objects;
using Engine.Storage;

namespace Game.App.Services;

/// <summary>Replaces the remote configuration by a file in the data folder, which contains a text for each key.</summary>
public sealed class ConfigurationFile(ReportFile reports) : IRemoteConfiguration
{
    public const string FileName = "remote-configuration.json";

    private Load<Dictionary<string, string>>? fetched;
    private Dictionary<string, string> active = [];

    public Load Fetch(bool isFresh)
    {
        reports.Write("Configuration", isFresh ? "fetches the newest values" : "fetches the values");
        var path = DataFolder.Resolve(FileName);
        return fetched = Loads.Start(
            () => File.Exists(path) ? JsonSerializer.Deserialize<Dictionary<string, string>>(File.ReadAllBytes(path)) ?? [] : []);
    }

    public Load Activate()
    {
        // Without an earlier fetch the active values stay as they are.
        active = fetched?.Result ?? active;
        return Loads.FromResult(active);
    }

    /// <summary>
    /// An unknown key gives an empty text, for which ABTest uses its default value.
    /// </summary>
    public string GetText(string key) => active.GetValueOrDefault(key) ?? "";
}
