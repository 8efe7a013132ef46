using System.Text.Json;
using Backend;

namespace Game.Post;

/// <summary>Reads what comes from the gallery: the record, or nothing if it holds none.</summary>
internal static class JsonText
{
    public static T? Read<T>(string text) where T : class
    {
        try { return JsonSerializer.Deserialize<T>(text, Wire.Json); }
        catch (JsonException) { return null; }
    }
}
