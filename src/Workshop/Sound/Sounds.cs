using System.Collections.Concurrent;

namespace Workshop.Sound;

/// <summary>Renders all effects and music of the content into files that the game can open.</summary>
public static class Sounds
{
    public const string Extension = ".sound";

    public static void Make(string content, BuildOutput output)
    {
        var player = typeof(Sounds).Assembly.Location;
        // The longest pieces come first, one for each free thread, so that none is left for a single thread at the end.
        var texts = Directory.EnumerateFiles(content, "*" + Extension, SearchOption.AllDirectories).OrderByDescending(text => new FileInfo(text).Length);
        Parallel.ForEach(Partitioner.Create(texts, EnumerablePartitionerOptions.NoBuffering), text =>
        {
            var name = Path.ChangeExtension(Path.GetRelativePath(content, text), ".wav");
            output.Make(name, [player, text], target => Record(text, take: 0, target, forGame: true));
        });
    }

    /// <param name="forGame">Whether to compress music, in a format that only the game can play.</param>
    public static void Record(string text, int take, Stream target, bool forGame = false)
    {
        try
        {
            var recording = SoundRenderer.Record(File.ReadLines(text), take);
            if (forGame && recording.Channels.Length == 2) WaveFile.Pack(recording, target);
            else WaveFile.Write(recording, target);
        }
        catch (FormatException fault)
        {
            throw new FormatException($"{text}, {fault.Message}", fault);
        }
    }
}
