using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Kitchen.Collections;
using Game.WorldModel.Formats;

namespace Game.Places.Saving;

/// <summary>Returns and deletes the files in which places and characters are saved.</summary>
[NotForPacks]
public sealed class FileStorage : Asset
{
    [Setup] private string primaryDataFilename = "gameData";
    [Setup] private string restoreDataFilename = "restoreData";
    [Setup] private string characterDataFileName = "characterData";
    [Setup] private UnlockedCollectionsItemList? unlockedItems;

    /// <summary>The names of all saved places, as used in their file names.</summary>
    public IEnumerable<string> SavedRooms =>
        from file in DataFile.FilesIn(DataFolder.Path)
        let name = System.IO.Path.GetFileName(file)
        where name.EndsWith($"_{primaryDataFilename}", StringComparison.Ordinal)
        select name[..^(primaryDataFilename.Length + 1)];

    /// <summary>Returns the file with the last saved state of a place.</summary>
    public GameDataFile GetPrimaryDataFile(string sceneName) =>
        new($"{sceneName}_{primaryDataFilename}", GameDataFile.Destination.PersistentStorage);

    /// <summary>Returns the file with the initial state of a place.</summary>
    public GameDataFile GetRestoreDataFile(string sceneName) =>
        new($"{sceneName}_{restoreDataFilename}", GameDataFile.Destination.Resources);

    /// <summary>Returns the file that says where each character is and what it holds.</summary>
    public GameDataFile GetCharacterDataFile() => new(characterDataFileName, GameDataFile.Destination.PersistentStorage);

    public void DeletePrimaryDataFile(string sceneName)
    {
        GetPrimaryDataFile(sceneName).ReadRecord<GameData>(room =>
        {
            if (BaseData.Flatten(room?.objects ?? []).Any(record => unlockedItems?.RewardsToSpawn.Contains(record.name ?? "") == true))
                LostRewards.RequestSearch();
        });
        SerDes.Delete($"{sceneName}_{primaryDataFilename}");
    }

    public void DeleteCharacterDataFile() => SerDes.Delete(characterDataFileName);
}
