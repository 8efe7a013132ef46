namespace Game.WorldModel.Saving;

/// <summary>Generates the ids by which saved objects refer to each other.</summary>
public static class ID
{
    private const string Alphabet = "abcdefghijklmnopqrstuvwxyz0123456789";

    public static string GenerateAlphanumeric(int length) => Random.Shared.GetString(Alphabet, length);

    /// <summary>Converts each byte to a character of an id. The same bytes always give the same id.</summary>
    public static string FromBytes(ReadOnlySpan<byte> bytes) =>
        string.Create(bytes.Length, bytes, static (text, bytes) =>
        {
            for (var i = 0; i < text.Length; i++) text[i] = Alphabet[bytes[i] % Alphabet.Length];
        });
}
