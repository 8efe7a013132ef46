using System.Security.Cryptography;
using System.Text;

namespace Backend;

/// <summary>Who sends a request. The authorization of a game is the group's code word, followed by a secret that each installation makes for itself.</summary>
internal static class Visitor
{
    private const int ShortestSecret = 16;
    private const int LongestHeader = 200;

    /// <summary>
    /// Tells visitors apart and stands beside all that they gave. It can't be turned back into the secret, so who copies the database can't speak for anybody.
    /// Null if the code word is missing or wrong.
    /// </summary>
    public static string? Recognise(string authorization, string code)
    {
        if (authorization.Length > LongestHeader || authorization.Length < code.Length + ShortestSecret) return null;
        var said = Encoding.UTF8.GetBytes(authorization[..code.Length]);
        if (!CryptographicOperations.FixedTimeEquals(said, Encoding.UTF8.GetBytes(code))) return null;
        return Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(authorization[code.Length..])));
    }
}
