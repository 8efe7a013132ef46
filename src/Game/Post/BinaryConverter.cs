using Engine.Drawing;

namespace Game.Post;

/// <summary>Pictures and files travel as text.</summary>
public static class BinaryConverter
{
    /// <summary>PNG as base64; empty for a picture that is gone.</summary>
    public static string ConvertTextureToBase64(Picture? picture) => picture is null or { IsGone: true } ? "" : ConvertBinaryToString(picture.EncodePng());

    /// <summary>The picture that the caller has to destroy; nothing if the text holds none.</summary>
    public static Picture? ConvertBase64ToTexture(string? text) => ConvertStringToBinary(text) is { Length: > 0 } file ? Picture.FromFile(file) : null;

    public static string ConvertBinaryToString(byte[] file) => Convert.ToBase64String(file);

    /// <summary>Nothing if this is no base64.</summary>
    public static byte[] ConvertStringToBinary(string? text)
    {
        try { return Convert.FromBase64String(text ?? ""); }
        catch (FormatException) { return []; }
    }
}
