using Engine;
using Engine.Storage;
using Game.App.Storing;
using Game.WorldModel.Formats;
using MessagePack;

namespace Game.Places.Saving;

/// <summary>A file with the saved state of a place or of all characters, or with the initial state of a place.</summary>
public sealed class GameDataFile(string name, GameDataFile.Destination destination)
{
    private const string ResourceSubPath = "GameData";
    private const string bytesExtension = "bytes";

    /// <summary>The folder of the game's content sources, relative to the project's folder.</summary>
    private const string ContentSource = "content";

    /// <summary>Where a file is stored: in the content or in the player's data folder.</summary>
    public enum Destination
    {
        Resources = 0,
        PersistentStorage = 1,
    }

    /// <summary>Returns the file's full path in the data folder, or its key in the content.</summary>
    public string GetPath(bool forRead)
    {
        // Downloaded scenes bring names that other players chose.
        if (!DataFolder.IsFileName(name)) throw new UnauthorizedAccessException($"'{name}' isn't a valid name for the file of a place");
        if (destination == Destination.PersistentStorage) return DataFolder.Resolve(name);
        var key = $"{ResourceSubPath}/{name}.{bytesExtension}";
        return forRead ? key : $"{ContentSource}/{key}";
    }

    /// <summary>
    /// Reads the file. For a player's file the callback runs before this returns, for one from the content in a later frame.
    /// It receives an empty array if the file is missing.
    /// </summary>
    public void Read(Action<byte[]> onRead)
    {
        var path = GetPath(forRead: true);
        if (destination == Destination.PersistentStorage)
        {
            onRead(SerDes.ReadOrCreate(path));
            return;
        }
        var load = RestoreFiles.Load(path, name);
        load.Completed += _ =>
        {
            if (load.Result is null) Log.Error($"Unable to read '{path}': {load.Failure?.Message}");
            onRead(load.Result ?? []);
        };
    }

    /// <summary>
    /// Reads the record in the file; the callback receives null if the file is empty.
    /// A damaged file is moved aside and replaced by its backup. Without a backup, only its own contents are lost.
    /// </summary>
    public void ReadRecord<T>(Action<T?> onRead) where T : class, ISaveRecord<T>, new() => Read(bytes => onRead(ToRecord<T>(bytes)));

    public void Write(byte[] bytes)
    {
        var path = GetPath(forRead: false);
        if (destination == Destination.Resources) Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        DataFile.Write(path, bytes);
    }

    private T? ToRecord<T>(byte[] bytes) where T : class, ISaveRecord<T>, new()
    {
        try
        {
            return SaveFormat.FromBytes<T>(bytes);
        }
        catch (MessagePackSerializationException failure)
        {
            var reason = failure.GetBaseException().Message;
            if (destination == Destination.PersistentStorage) return RecoverFromBackup<T>(reason);
            Log.Error($"GameDataFile: '{name}' is damaged: {reason}");
            return null;
        }
    }

    /// <summary>Moves a damaged file aside. Returns the record of its backup, or null if there is none.</summary>
    private T? RecoverFromBackup<T>(string reason) where T : class, ISaveRecord<T>, new()
    {
        var path = GetPath(forRead: true);
        if (DataFile.RecoverFromBackup(path, reason)) return ToRecord<T>(DataFile.Read(path));
        LostRewards.RequestSearch();
        return null;
    }
}
