using System.Text;

namespace Game.Tests.Formats;

/// <summary>Converts a readable notation to bytes: hexadecimal digits, and texts between quotes.</summary>
internal static class Notation
{
    public static byte[] Bytes(string notation)
    {
        var parts = notation.Split('\'');
        return
        [
            .. parts.SelectMany(static (part, index) =>
                index % 2 == 1 ? Encoding.UTF8.GetBytes(part) : Convert.FromHexString(part.Replace(" ", "")))
        ];
    }
}
