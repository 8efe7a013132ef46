namespace Game.WorldModel.Saving;

/// <summary>Makes the ids that link saved things to each other.</summary>
public static class ID
{
    private const string Alphabet = "abcdefghijklmnopqrstuvwxyz0123456789";

    public static string GenerateAlphanumeric(int length) => Random.Shared.GetString(Alphabet, length);

    /// <summary>One letter a byte: the same bytes always give the same id.</summary>
    public static string Spell(ReadOnlySpan<byte> bytes) =>
        string.Create(bytes.Length, bytes, static (text, bytes) =>
        {
            for (var i = 0; i < text.Length; i++) text[i] = Alphabet[bytes[i] % Alphabet.Length];
        });
}
