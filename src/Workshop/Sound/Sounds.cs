using System.Collections.Concurrent;

namespace Workshop.Sound;

/// <summary>Renders all effects and music of the content into files that the game can open.</summary>
public static class Sounds
{
    public const string Extension = ".sound";

    public static void Make(string content, BuildOutput output)
    {
        var assembly = typeof(Sounds).Assembly.Location;
        // The longest pieces are first, and each thread takes one file at a time, so that no thread has a long piece left at the end.
        var files = Directory.EnumerateFiles(content, "*" + Extension, SearchOption.AllDirectories)
            .OrderByDescending(file => new FileInfo(file).Length);
        Parallel.ForEach(Partitioner.Create(files, EnumerablePartitionerOptions.NoBuffering), file =>
        {
            var name = Path.ChangeExtension(Path.GetRelativePath(content, file), ".wav");
            output.Make(name, [assembly, file], target => Record(file, take: 0, target, forGame: true));
        });
    }

    /// <param name="forGame">Whether to compress music, in a format that only the game can play.</param>
    public static void Record(string file, int take, Stream target, bool forGame = false)
    {
        try
        {
            var recording = SoundRenderer.Record(File.ReadLines(file), take);
            if (forGame && recording.Channels.Length == 2) WaveFile.Pack(recording, target);
            else WaveFile.Write(recording, target);
        }
        catch (FormatException fault)
        {
            throw new FormatException($"{file}, {fault.Message}", fault);
        }
    }
}
