/*
 * Holds one key and its text, which DictionaryData.ToDictionary reads through the properties.
 */
using System.Text.Json.Serialization;
using Engine.Objects;

namespace Game.App.Storing;

/// <summary>An entry of <see cref="DictionaryData"/>.</summary>
public sealed class KeyValuePairData
{
    [Setup, JsonInclude] private string key = "";
    /// <summary>
    /// JSON uses the field's name, so renaming it would lose stored values.
    /// </summary>
    [Setup, JsonInclude] private string val = "";

    public string Key => key;

    public string Value => val;
}
