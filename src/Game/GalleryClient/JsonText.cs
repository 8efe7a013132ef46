using System.Text.Json;
using Backend;

namespace Game.GalleryClient;

/// <summary>Parses the gallery's responses. Returns null if the JSON is invalid.</summary>
internal static class JsonText
{
    public static T? Read<T>(string text) where T : class
    {
        try { return JsonSerializer.Deserialize<T>(text, GalleryProtocol.Json); }
        catch (JsonException) { return null; }
    }
}
