namespace Engine.Input;

/// <summary>The keyboard, as the game sees it in this frame. Escape is the back key.</summary>
public static class Keys
{
    private static readonly List<Key> waiting = [];
    private static readonly HashSet<Key> wentDown = [];

    /// <summary>Pressed in this frame.</summary>
    public static bool WentDown(Key key) => wentDown.Contains(key);

    internal static void Press(Key key) => waiting.Add(key);

    /// <summary>Takes in what happened since the last frame. A key goes down at most once a frame; the rest waits.</summary>
    internal static void BeginFrame()
    {
        wentDown.Clear();
        waiting.RemoveAll(static key => wentDown.Add(key));
    }
}
