using System.Security.Cryptography;

namespace Engine.Storage;

/// <summary>A second copy of each file, as it was written last: it stands in when the disk spoils the first. An older state is never kept, since things may have moved elsewhere meanwhile.</summary>
internal static class SpareCopy
{
    private const string FolderName = "Copies";
    private const int MostBytes = 1 << 20; // of photos larger than this there is a small one as well
    private const long LeastFree = 100 << 20; // bytes that belong to what a child will make

    private static string All => Path.Combine(DataFolder.Path, Settings.FolderName, FolderName);

    private static bool IsDiskShort
    {
        get
        {
            try { return new DriveInfo(DataFolder.Path).AvailableFreeSpace < LeastFree; }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException) { return false; } // another computer's disk doesn't say
        }
    }

    /// <summary>Keeps what has just been written. <see cref="SafeFile"/> dropped the older copy before that, so a kill never leaves one.</summary>
    public static void Keep(string path, byte[] content)
    {
        if (content.Length is 0 or > MostBytes || PathOf(path) is not { } copy || IsDiskShort) return;
        try
        {
            DataFile.MakeFolder(Path.GetDirectoryName(copy)!);
            using var file = File.Create(copy);
            file.Write(content);
            file.Write(SHA256.HashData(content)); // after a power cut the disk may hold anything
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"SpareCopy: none of {path}: {failure.Message}");
        }
    }

    /// <summary>A photo that a grown-up has deleted by hand is wanted nowhere any more.</summary>
    public static void DropStrays()
    {
        if (!Directory.Exists(All)) return;
        try
        {
            foreach (var copy in Directory.EnumerateFiles(All, "*", SearchOption.AllDirectories))
                if (!File.Exists(Path.Combine(DataFolder.Path, Path.GetRelativePath(All, copy)))) File.Delete(copy);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"SpareCopy: some are too many: {failure.Message}");
        }
    }

    /// <summary>Whether something couldn't be written since copies take the room that it needs. Systems have numbers of their own for a full disk, and for an account that may keep no more.</summary>
    public static bool AreInTheWay(IOException failure) =>
        failure.HResult is 28 or 122 or 69 or unchecked((int)0x80070070) or unchecked((int)0x80070027) or unchecked((int)0x8007050F) && DataFolder.IsOpen && Directory.Exists(All);

    /// <summary>They come back as soon as there is room again, when their files are read or written.</summary>
    public static void DropAll() => Patiently.DeleteFolder(All);

    public static void Drop(string path)
    {
        if (PathOf(path) is { } copy && File.Exists(copy)) Patiently.Delete(copy);
    }

    public static void Move(string path, string newPath)
    {
        Drop(newPath);
        if (Read(path) is not { } content) return;
        Keep(newPath, content);
        Drop(path);
    }

    public static bool Exists(string path) => PathOf(path) is { } copy && File.Exists(copy);

    /// <summary>The content that was written last; nothing if that isn't certain.</summary>
    public static byte[]? Read(string path) => ReadWithSum(path) is var copy && IsWhole(copy) ? copy[..^SHA256.HashSizeInBytes] : null;

    /// <summary>Puts right, here and on the disk, what the disk has spoiled: one byte, all of them, or what its reader calls damaged. Whatever else is different was changed by somebody who wanted it so.</summary>
    public static byte[] Mend(string path, byte[] content, Predicate<byte[]>? isDamaged)
    {
        var copy = ReadWithSum(path);
        if (copy.Length == 0 && isDamaged?.Invoke(content) != true) Keep(path, content); // older games had none
        var written = copy.AsSpan(0, Math.Max(0, copy.Length - SHA256.HashSizeInBytes));
        if (written.SequenceEqual(content) || !IsWhole(copy)) return content;
        if (!IsSpoiled(content, written) && isDamaged?.Invoke(content) != true) return content;
        Log.Info($"SpareCopy: {path} was damaged");
        var mended = written.ToArray();
        try { SafeFile.Write(path, mended); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // the next time, then
        Keep(path, mended);
        return mended;
    }

    private static byte[] ReadWithSum(string path)
    {
        try { return PathOf(path) is { } copy && File.Exists(copy) ? File.ReadAllBytes(copy) : []; }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { return []; }
    }

    /// <summary>One byte is wrong, or none is left.</summary>
    private static bool IsSpoiled(ReadOnlySpan<byte> content, ReadOnlySpan<byte> written)
    {
        if (content.Length != written.Length) return content.Length == 0;
        var wrong = written.CommonPrefixLength(content);
        return written[(wrong + 1)..].SequenceEqual(content[(wrong + 1)..]);
    }

    private static bool IsWhole(ReadOnlySpan<byte> copy) =>
        copy.Length > SHA256.HashSizeInBytes && SHA256.HashData(copy[..^SHA256.HashSizeInBytes]).AsSpan().SequenceEqual(copy[^SHA256.HashSizeInBytes..]);

    /// <summary>Nothing for what lies outside the data folder.</summary>
    private static string? PathOf(string path) =>
        DataFolder.IsOpen && path.StartsWith(DataFolder.Path + Path.DirectorySeparatorChar, StringComparison.Ordinal) ? Path.Combine(All, path[(DataFolder.Path.Length + 1)..]) : null;
}
