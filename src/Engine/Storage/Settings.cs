using System.Globalization;
using System.Text.Encodings.Web;
using System.Text.Json;

namespace Engine.Storage;

/// <summary>Keeps numbers, flags and texts by name from one start to the next.</summary>
public static class Settings
{
    /// <summary>The subfolder of the data folder for the settings, and for the backups of all files.</summary>
    public const string FolderName = "Settings";

    private static readonly JsonSerializerOptions Json =
        new() { WriteIndented = true, Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };

    // Numbers are stored as texts, since JSON can't express all of them, such as infinity.
    private static Dictionary<string, string> values = [];
    private static bool hasChanged;

    private static string FilePath => Path.Combine(DataFolder.Path, FolderName, "settings.json");

    public static int GetInt(string key, int fallback = 0) =>
        int.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static void SetInt(string key, int value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static float GetFloat(string key, float fallback = 0) =>
        float.TryParse(values.GetValueOrDefault(key), CultureInfo.InvariantCulture, out var value) ? value : fallback;

    public static void SetFloat(string key, float value) => Set(key, value.ToString(CultureInfo.InvariantCulture));

    public static string GetText(string key, string fallback = "") => values.GetValueOrDefault(key) ?? fallback;

    public static void SetText(string key, string value) => Set(key, value);

    /// <summary>Returns a flag, which is stored as the number 1 or 0.</summary>
    public static bool GetFlag(string key, bool fallback = false) => GetInt(key, fallback ? 1 : 0) != 0;

    public static void SetFlag(string key, bool value) => SetInt(key, value ? 1 : 0);

    public static bool Has(string key) => values.ContainsKey(key);

    public static void Delete(string key) => hasChanged |= values.Remove(key);

    /// <summary>
    /// Writes changed settings, and tries again with the next call if that fails.
    /// Called automatically between scenes, at a pause and at the end; call it yourself after a change that must not be lost.
    /// </summary>
    public static void Flush()
    {
        if (!hasChanged || !DataFolder.IsOpen) return;
        try
        {
            DataFile.Write(FilePath, JsonSerializer.SerializeToUtf8Bytes(values, Json));
            hasChanged = false;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"Settings: {FilePath} can't be written: {failure.Message}");
        }
    }

    /// <summary>
    /// Reads the settings from the data folder. If they are damaged, the file is renamed,
    /// and the game starts with their backup or without any.
    /// </summary>
    internal static void Load()
    {
        values = [];
        hasChanged = false;
        if (!DataFile.Exists(FilePath)) return;
        try { values = JsonSerializer.Deserialize<Dictionary<string, string>>(DataFile.Read(FilePath), Json) ?? []; }
        catch (JsonException failure)
        {
            if (DataFile.RecoverFromBackup(FilePath, failure.Message)) Load();
        }
    }

    private static void Set(string key, string value)
    {
        if (values.GetValueOrDefault(key) == value) return;
        values[key] = value;
        hasChanged = true;
    }
}
