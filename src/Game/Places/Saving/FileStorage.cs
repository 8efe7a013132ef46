using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Kitchen.Collections;
using Game.WorldModel.Formats;

namespace Game.Places.Saving;

/// <summary>Knows the names of the files in which rooms and characters are kept.</summary>
[NotForPacks]
public sealed class FileStorage : Asset
{
    [Setup] private string primaryDataFilename = "gameData";
    [Setup] private string restoreDataFilename = "restoreData";
    [Setup] private string characterDataFileName = "characterData";
    [Setup] private UnlockedCollectionsItemList? unlockedItems;

    /// <summary>All rooms that were ever saved, as their files are named.</summary>
    public IEnumerable<string> SavedRooms =>
        from file in DataFile.FilesIn(DataFolder.Path)
        let name = System.IO.Path.GetFileName(file)
        where name.EndsWith($"_{primaryDataFilename}", StringComparison.Ordinal)
        select name[..^(primaryDataFilename.Length + 1)];

    /// <summary>The last saved state of a room.</summary>
    public GameDataFile GetPrimaryDataFile(string sceneName) => new($"{sceneName}_{primaryDataFilename}", GameDataFile.Destination.PersistentStorage);

    /// <summary>How a room is before anybody has played there.</summary>
    public GameDataFile GetRestoreDataFile(string sceneName) => new($"{sceneName}_{restoreDataFilename}", GameDataFile.Destination.Resources);

    /// <summary>What all characters hold, and where they are.</summary>
    public GameDataFile GetCharacterDataFile() => new(characterDataFileName, GameDataFile.Destination.PersistentStorage);

    public void DeletePrimaryDataFile(string sceneName)
    {
        GetPrimaryDataFile(sceneName).ReadRecord<GameData>(room =>
        {
            if (BaseData.WithAllInThem(room?.objects ?? []).Any(thing => unlockedItems?.RewardsToSpawn.Contains(thing.name ?? "") == true)) LostThings.BringAgain();
        });
        SerDes.Delete($"{sceneName}_{primaryDataFilename}");
    }

    public void DeleteCharacterDataFile() => SerDes.Delete(characterDataFileName);
}
