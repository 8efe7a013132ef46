namespace Engine.Animation;

/// <summary>All controllers of the game by name, from the animation files of all content folders.</summary>
public static class Clips
{
    /// <summary>Takes in the text of one file. Its controllers may extend those of others, in whatever order the files come.</summary>
    /// <param name="file">Named in messages.</param>
    public static void Add(string file, string text) { }

    public static Controller? Find(string name) => null;

    /// <summary>Forgets all files, so that content can be read anew.</summary>
    public static void Clear() { }
}
