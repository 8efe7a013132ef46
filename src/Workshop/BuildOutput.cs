using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Workshop;

/// <summary>
/// The folder for the files that the build makes. A file is written only if its sources have changed, and files that are no longer made
/// are deleted. Several threads may write files at the same time.
/// </summary>
public sealed class BuildOutput
{
    private readonly string folder;
    private readonly string manifestPath;
    private readonly Dictionary<string, string> previousStamps;
    private readonly ConcurrentDictionary<string, string> currentStamps = new();
    private int madeCount;
    private int failedCount;

    public BuildOutput(string folder)
    {
        this.folder = folder;
        manifestPath = Path.TrimEndingDirectorySeparator(folder) + ".made";
        previousStamps = File.Exists(manifestPath)
            ? File.ReadLines(manifestPath).Select(line => line.Split(' ', 2)).ToDictionary(parts => parts[1], parts => parts[0]) : [];
    }

    public int MadeCount => madeCount;

    public int FailedCount => failedCount;

    /// <summary>
    /// Writes a file, unless the existing one was made from the same sources. After a failure, it prints the reason and keeps the old file.
    /// </summary>
    /// <param name="name">The path of the file in the folder.</param>
    /// <param name="sources">All files on which the result depends, including the program that makes it.</param>
    public void Make(string name, IEnumerable<string> sources, Action<Stream> write)
    {
        var stamp = "";
        try
        {
            stamp = ComputeStamp(sources);
            var file = Path.Combine(folder, name);
            if (previousStamps.GetValueOrDefault(name) == stamp && File.Exists(file)) return;
            Replace(file, write);
            Interlocked.Increment(ref madeCount);
        }
        catch (Exception failure) when (failure is IOException or FormatException or InvalidDataException or UnauthorizedAccessException)
        {
            stamp = "failed";
            Interlocked.Increment(ref failedCount);
            Console.Error.WriteLine(failure.Message);
        }
        finally
        {
            currentStamps[name] = stamp;
        }
    }

    /// <summary>Copies a file without changes.</summary>
    public void Copy(string name, string source) => Make(name, [source], target =>
    {
        using var from = File.OpenRead(source);
        from.CopyTo(target);
    });

    /// <summary>Deletes files that are no longer made, and saves the list of all others. Call it once, at the end.</summary>
    public void Finish()
    {
        var leftovers = previousStamps.Keys.Where(name => !currentStamps.ContainsKey(name)).ToList();
        foreach (var name in leftovers) File.Delete(Path.Combine(folder, name));
        if (madeCount + failedCount + leftovers.Count > 0)
            File.WriteAllLines(manifestPath, currentStamps.Select(entry => $"{entry.Value} {entry.Key}").Order());
    }

    private static string ComputeStamp(IEnumerable<string> sources)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var source in sources)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(source));
            hash.AppendData(File.ReadAllBytes(source));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>Writes a temporary file and renames it, so that a running game never reads an incomplete file.</summary>
    private static void Replace(string file, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var temporaryFile = file + ".new";
        using (var stream = File.Create(temporaryFile)) write(stream);
        File.Move(temporaryFile, file, overwrite: true);
    }
}
