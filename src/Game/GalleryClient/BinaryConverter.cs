using Engine.Drawing;

namespace Game.GalleryClient;

/// <summary>Converts pictures and files to base64 and back.</summary>
public static class BinaryConverter
{
    /// <summary>Returns a PNG as base64; empty if the picture is null or destroyed.</summary>
    public static string ConvertTextureToBase64(Picture? picture) =>
        picture is null or { IsDestroyed: true } ? "" : ConvertBinaryToString(picture.EncodePng());

    /// <summary>Returns the picture, which the caller has to destroy, or null if the text contains none.</summary>
    public static Picture? ConvertBase64ToTexture(string? text) =>
        ConvertStringToBinary(text) is { Length: > 0 } file ? Picture.FromFile(file) : null;

    public static string ConvertBinaryToString(byte[] file) => Convert.ToBase64String(file);

    /// <summary>Returns an empty array if the text is no base64.</summary>
    public static byte[] ConvertStringToBinary(string? text)
    {
        try { return Convert.FromBase64String(text ?? ""); }
        catch (FormatException) { return []; }
    }
}
