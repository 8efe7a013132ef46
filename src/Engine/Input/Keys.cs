namespace Engine.Input;

/// <summary>The keyboard, as the game sees it in this frame. Escape is the back key.</summary>
public static class Keys
{
    private static List<(Key Key, bool IsDown)> waiting = [];
    private static HashSet<Key> wentDown = [];
    private static HashSet<Key> held = [];

    /// <summary>Pressed in this frame.</summary>
    public static bool WentDown(Key key) => wentDown.Contains(key);

    public static bool IsDown(Key key) => held.Contains(key);

    internal static void Press(Key key) => waiting.Add((key, true));

    internal static void Release(Key key) => waiting.Add((key, false));

    internal static void ReleaseAll()
    {
        foreach (var key in held) Release(key);
    }

    /// <summary>Takes in what happened since the last frame. A key goes down at most once a frame; the rest waits.</summary>
    internal static void BeginFrame()
    {
        wentDown.Clear();
        var taken = 0;
        for (; taken < waiting.Count; taken++)
        {
            var (key, isDown) = waiting[taken];
            if (isDown && !wentDown.Add(key)) break;
            if (isDown) held.Add(key);
            else held.Remove(key);
        }
        waiting.RemoveRange(0, taken);
    }
}
