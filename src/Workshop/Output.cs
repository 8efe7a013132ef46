using System.Collections.Concurrent;
using System.Security.Cryptography;
using System.Text;

namespace Workshop;

/// <summary>
/// The folder that the build fills. A file is made only when what it comes from has changed since the last time, and what nobody makes
/// any more is cleared away. Files can be made on many threads at once.
/// </summary>
public sealed class Output
{
    private readonly string folder;
    private readonly string ledger;
    private readonly Dictionary<string, string> before;
    private readonly ConcurrentDictionary<string, string> now = new();
    private int made;
    private int failed;

    public Output(string folder)
    {
        this.folder = folder;
        ledger = Path.TrimEndingDirectorySeparator(folder) + ".made";
        before = File.Exists(ledger) ? File.ReadLines(ledger).ToDictionary(line => line[(Separator(line) + 1)..], line => line[..Separator(line)]) : [];
    }

    public int Made => made;

    public int Failed => failed;

    /// <summary>Makes a file, unless the one that is there came from these very sources. A failure is reported and leaves the old file in place.</summary>
    /// <param name="sources">All that the file depends on, the program that makes it included.</param>
    public void Make(string name, IEnumerable<string> sources, Action<Stream> write)
    {
        var stamp = "";
        try
        {
            stamp = Stamp(sources);
            var file = Path.Combine(folder, name);
            if (before.GetValueOrDefault(name) == stamp && File.Exists(file)) return;
            Replace(file, write);
            Interlocked.Increment(ref made);
        }
        catch (Exception failure) when (failure is IOException or FormatException or InvalidDataException or UnauthorizedAccessException)
        {
            stamp = "failed";
            Interlocked.Increment(ref failed);
            Console.Error.WriteLine(failure.Message);
        }
        finally
        {
            now[name] = stamp;
        }
    }

    /// <summary>Takes a file over as it is.</summary>
    public void Copy(string name, string source) => Make(name, [source], target =>
    {
        using var from = File.OpenRead(source);
        from.CopyTo(target);
    });

    /// <summary>Clears away what was made earlier and isn't any more, and notes what is there now.</summary>
    public void Finish()
    {
        var leftovers = before.Keys.Where(name => !now.ContainsKey(name)).ToList();
        foreach (var name in leftovers) File.Delete(Path.Combine(folder, name));
        if (made + failed + leftovers.Count > 0) File.WriteAllLines(ledger, now.Select(entry => $"{entry.Value} {entry.Key}").Order());
    }

    private static int Separator(string line) => line.IndexOf(' ');

    private static string Stamp(IEnumerable<string> sources)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        foreach (var source in sources)
        {
            hash.AppendData(Encoding.UTF8.GetBytes(source));
            hash.AppendData(File.ReadAllBytes(source));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }

    /// <summary>Written beside and renamed: whoever plays meanwhile finds the old file or the new one, never half a file.</summary>
    private static void Replace(string file, Action<Stream> write)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        var fresh = file + ".new";
        using (var stream = File.Create(fresh)) write(stream);
        File.Move(fresh, file, overwrite: true);
    }
}
