using System.Text.Encodings.Web;
using System.Text.Json;

namespace Backend;

/// <summary>The JSON settings, status words and headers that game and gallery share.</summary>
public static class GalleryProtocol
{
    public const string Success = "Success";
    public const string Fail = "Fail";

    /// <summary>The response header with the gallery's identity. Every response contains it.</summary>
    public const string GalleryIdentity = "Gallery";

    /// <summary>
    /// The query parameter with which any authorised request can ask about ids.
    /// The response header of the same name lists those that the gallery has never stored.
    /// </summary>
    public const string MissingIds = "Missing";

    /// <summary>
    /// The request header that identifies a new upload while it has no id. Uploads repeated with the same key are stored once.
    /// </summary>
    public const string IdempotencyKey = "Mark";

    public static JsonSerializerOptions Json { get; } = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
}
