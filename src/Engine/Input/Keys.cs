namespace Engine.Input;

/// <summary>The state of the keyboard in this frame. A device's back key counts as <see cref="Key.Escape"/>.</summary>
public static class Keys
{
    private static readonly List<Key> pending = [];
    private static readonly HashSet<Key> wentDown = [];

    /// <summary>Whether the key was pressed in this frame.</summary>
    public static bool WentDown(Key key) => wentDown.Contains(key);

    internal static void Press(Key key) => pending.Add(key);

    /// <summary>Applies the key presses since the last frame. A second press of the same key waits for the next frame.</summary>
    internal static void BeginFrame()
    {
        wentDown.Clear();
        pending.RemoveAll(static key => wentDown.Add(key));
    }
}
