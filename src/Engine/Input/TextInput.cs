using System.Numerics;
using System.Text;

namespace Engine.Input;

/// <summary>What the player types, while a field wants it.</summary>
public static class TextInput
{
    private static readonly StringBuilder waiting = new();

    /// <summary>Whether a field wants text now.</summary>
    public static bool IsWanted { get; private set; }

    /// <summary>The field's lower left corner and size in pixels, so that a window of suggestions can stand beside it.</summary>
    public static (Vector2 Corner, Vector2 Size) Field { get; private set; }

    /// <summary>What was typed in this frame, in order. A '\b' takes the last letter back.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>A field wants text from now on.</summary>
    public static void Begin(Vector2 corner, Vector2 size) => (IsWanted, Field) = (true, (corner, size));

    public static void End() => IsWanted = false;

    internal static void Type(string text)
    {
        if (IsWanted) waiting.Append(text);
    }

    internal static void BeginFrame()
    {
        Typed = waiting.Length == 0 ? "" : waiting.ToString();
        waiting.Clear();
    }
}
