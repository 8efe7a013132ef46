using System.Security.Cryptography;

namespace Engine.Storage;

/// <summary>
/// Keeps a backup of each file as it was last written, to replace a file that the disk has damaged.
/// Older states are never kept, since what was in a file may have moved to another one meanwhile.
/// </summary>
internal static class FileBackup
{
    private const string FolderName = "Copies";
    private const int MaxBytes = 1 << 20; // larger files are photos, of which the game also saves a small version
    private const long MinFreeBytes = 100 << 20; // bytes that stay free for new files

    private static string BackupFolder => Path.Combine(DataFolder.Path, Settings.FolderName, FolderName);

    private static bool IsDiskAlmostFull
    {
        get
        {
            try { return new DriveInfo(DataFolder.Path).AvailableFreeSpace < MinFreeBytes; }
            catch (Exception failure) when (failure is IOException or UnauthorizedAccessException or ArgumentException)
            {
                return false; // unknown for a disk in the network
            }
        }
    }

    /// <summary>
    /// Saves a backup of content that has just been written. <see cref="SafeFile"/> deletes the older backup before it replaces the file,
    /// so that a crash can't leave it behind.
    /// </summary>
    public static void Save(string path, byte[] content)
    {
        if (content.Length is 0 or > MaxBytes || GetBackupPath(path) is not { } backupPath || IsDiskAlmostFull) return;
        try
        {
            DataFile.MakeFolder(Path.GetDirectoryName(backupPath)!);
            using var file = File.Create(backupPath);
            file.Write(content);
            file.Write(SHA256.HashData(content)); // a checksum, since a power failure can damage the backup
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"FileBackup: the backup of {path} can't be saved: {failure.Message}");
        }
    }

    /// <summary>Deletes backups without a file, such as those of photos that a parent has deleted by hand.</summary>
    public static void DeleteOrphans()
    {
        if (!Directory.Exists(BackupFolder)) return;
        try
        {
            foreach (var backupPath in Directory.EnumerateFiles(BackupFolder, "*", SearchOption.AllDirectories))
                if (!File.Exists(Path.Combine(DataFolder.Path, Path.GetRelativePath(BackupFolder, backupPath)))) File.Delete(backupPath);
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Info($"FileBackup: backups without a file can't be deleted: {failure.Message}");
        }
    }

    /// <summary>
    /// Whether a write has failed for lack of space while there are backups to delete.
    /// Each system has its own error codes for a full disk and an exceeded quota.
    /// </summary>
    public static bool CanFreeSpace(IOException failure) =>
        failure.HResult is 28 or 122 or 69 or unchecked((int)0x80070070) or unchecked((int)0x80070027) or unchecked((int)0x8007050F)
            && DataFolder.IsOpen && Directory.Exists(BackupFolder);

    /// <summary>Deletes all backups. New ones are made as soon as there is space and their files are read or written.</summary>
    public static void DeleteAll() => RetryingFile.DeleteFolder(BackupFolder);

    public static void Delete(string path)
    {
        if (GetBackupPath(path) is { } backupPath && File.Exists(backupPath)) RetryingFile.Delete(backupPath);
    }

    public static void Move(string path, string newPath)
    {
        Delete(newPath);
        if (Read(path) is not { } content) return;
        Save(newPath, content);
        Delete(path);
    }

    public static bool Exists(string path) => GetBackupPath(path) is { } backupPath && File.Exists(backupPath);

    /// <summary>Returns the content that was last written, or null if there is no backup or it is damaged.</summary>
    public static byte[]? Read(string path) =>
        ReadWithChecksum(path) is var backup && HasValidChecksum(backup) ? backup[..^SHA256.HashSizeInBytes] : null;

    /// <summary>
    /// Returns the content, after restoring it from the backup if it is damaged: if a single byte differs, the file is empty,
    /// or <paramref name="isDamaged"/> returns true. All other differences are changes that somebody made on purpose.
    /// </summary>
    public static byte[] Repair(string path, byte[] content, Predicate<byte[]>? isDamaged)
    {
        var backup = ReadWithChecksum(path);
        if (backup.Length == 0 && isDamaged?.Invoke(content) != true) Save(path, content); // files saved by older versions have no backup
        var written = backup.AsSpan(0, Math.Max(0, backup.Length - SHA256.HashSizeInBytes));
        if (written.SequenceEqual(content) || !HasValidChecksum(backup)) return content;
        if (!IsDamagedByDisk(content, written) && isDamaged?.Invoke(content) != true) return content;
        Log.Info($"FileBackup: {path} was damaged and is replaced by its backup");
        var restored = written.ToArray();
        try { SafeFile.Write(path, restored); }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { } // tried again when the file is next read
        Save(path, restored);
        return restored;
    }

    private static byte[] ReadWithChecksum(string path)
    {
        try { return GetBackupPath(path) is { } backupPath && File.Exists(backupPath) ? File.ReadAllBytes(backupPath) : []; }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException) { return []; }
    }

    /// <summary>Whether a single byte differs, or the file is empty.</summary>
    private static bool IsDamagedByDisk(ReadOnlySpan<byte> content, ReadOnlySpan<byte> written)
    {
        if (content.Length != written.Length) return content.Length == 0;
        var firstDifference = written.CommonPrefixLength(content);
        return written[(firstDifference + 1)..].SequenceEqual(content[(firstDifference + 1)..]);
    }

    private static bool HasValidChecksum(ReadOnlySpan<byte> backup) =>
        backup.Length > SHA256.HashSizeInBytes
            && SHA256.HashData(backup[..^SHA256.HashSizeInBytes]).AsSpan().SequenceEqual(backup[^SHA256.HashSizeInBytes..]);

    /// <summary>Returns the path of a file's backup, or null for files outside the data folder.</summary>
    private static string? GetBackupPath(string path) =>
        DataFolder.IsOpen && path.StartsWith(DataFolder.Path + Path.DirectorySeparatorChar, StringComparison.Ordinal)
            ? Path.Combine(BackupFolder, path[(DataFolder.Path.Length + 1)..])
            : null;
}
