using System.Numerics;
using System.Text;

namespace Engine.Input;

/// <summary>The text that the player types into a text field.</summary>
public static class TextInput
{
    private static readonly StringBuilder pending = new();

    /// <summary>Whether a text field accepts text now.</summary>
    public static bool IsActive { get; private set; }

    /// <summary>The field's lower left corner and size in pixels. The system places its typing suggestions beside it.</summary>
    public static (Vector2 Corner, Vector2 Size) Field { get; private set; }

    /// <summary>The text typed in this frame. Each '\b' in it deletes the character before.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>Starts accepting text for a field, whose corner and size are those of <see cref="Field"/>.</summary>
    public static void Begin(Vector2 corner, Vector2 size)
    {
        IsActive = true;
        Field = (corner, size);
    }

    public static void End() => IsActive = false;

    internal static void Type(string text)
    {
        if (IsActive) pending.Append(text);
    }

    internal static void BeginFrame()
    {
        Typed = pending.Length == 0 ? "" : pending.ToString();
        pending.Clear();
    }
}
