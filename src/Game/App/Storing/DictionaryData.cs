using System.Text.Json.Serialization;
using Engine.Objects;

namespace Game.App.Storing;

/// <summary>A table of texts as content writes it.</summary>
public sealed class DictionaryData
{
    [Setup, JsonInclude] private KeyValuePairData[] serializedKVArray = [];

    /// <summary>Keys must be unique.</summary>
    public Dictionary<string, string> ToDictionary() => serializedKVArray.ToDictionary(static row => row.Key, static row => row.Value);
}
