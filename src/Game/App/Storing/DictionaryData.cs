using System.Text.Json.Serialization;
using Engine.Objects;

namespace Game.App.Storing;

/// <summary>A dictionary of texts in the form used by content.</summary>
public sealed class DictionaryData
{
    [Setup, JsonInclude] private KeyValuePairData[] serializedKVArray = [];

    /// <summary>Converts the entries. Throws if a key occurs twice.</summary>
    public Dictionary<string, string> ToDictionary() => serializedKVArray.ToDictionary(static row => row.Key, static row => row.Value);
}
