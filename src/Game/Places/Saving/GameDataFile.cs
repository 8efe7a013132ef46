using Engine;
using Engine.Storage;
using Game.App.Storing;
using Game.WorldModel.Formats;
using MessagePack;

namespace Game.Places.Saving;

/// <summary>One file of saved things, read and written as a whole: the player's own, or the one that a room begins with.</summary>
public sealed class GameDataFile(string name, GameDataFile.Destination destination)
{
    private const string ResourceSubPath = "GameData";
    private const string bytesExtension = "bytes";

    /// <summary>Where the game's own content is made, seen from the project's folder.</summary>
    private const string ContentSource = "content";

    /// <summary>Where a file lies.</summary>
    public enum Destination
    {
        Resources = 0,
        PersistentStorage = 1,
    }

    /// <summary>The file's full path in the data folder, or its place in the content.</summary>
    public string GetPath(bool forRead)
    {
        // Rooms that others made come with names that others chose.
        if (!DataFolder.IsFileName(name)) throw new UnauthorizedAccessException($"'{name}' is no name for a saved room");
        if (destination == Destination.PersistentStorage) return DataFolder.Resolve(name);
        var key = $"{ResourceSubPath}/{name}.{bytesExtension}";
        return forRead ? key : $"{ContentSource}/{key}";
    }

    /// <summary>Hands over the file's bytes: at once for a player's file, in a later frame for one from the content. There are none if it is missing.</summary>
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

    /// <summary>Hands over the record in the file, or nothing for an empty one. A damaged file is set aside for its copy, and without one costs no more than itself.</summary>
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
            if (destination == Destination.PersistentStorage) return SetAside<T>(reason);
            Log.Error($"{name} is damaged: {reason}");
            return null;
        }
    }

    /// <summary>Answers the copy, if there is one.</summary>
    private T? SetAside<T>(string reason) where T : class, ISaveRecord<T>, new()
    {
        var path = GetPath(forRead: true);
        if (DataFile.MoveAside(path, reason)) return ToRecord<T>(DataFile.Read(path));
        LostThings.BringAgain();
        return null;
    }
}
