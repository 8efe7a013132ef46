using System.Text.Encodings.Web;
using System.Text.Json;

namespace Backend;

/// <summary>How records are written on their way between game and gallery.</summary>
public static class Wire
{
    public const string Success = "Success";
    public const string Fail = "Fail";

    /// <summary>The header in which a gallery says which one it is. It says so from any address.</summary>
    public const string Gallery = "Gallery";

    /// <summary>Behind any address, a game that knows the code word can ask about things by their ids. The header of the same name says which of them the gallery never had.</summary>
    public const string Missing = "Missing";

    /// <summary>The header with a mark that a game chose for a gift, as long as it has no id. Sent once more under the same mark, it is the same gift.</summary>
    public const string Mark = "Mark";

    public static JsonSerializerOptions Json { get; } = new() { Encoder = JavaScriptEncoder.UnsafeRelaxedJsonEscaping };
}
