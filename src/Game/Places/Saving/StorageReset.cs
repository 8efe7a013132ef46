/*
 * Deletes saved files and settings in one pass, then leaves a flag that makes the next opened
 * place search for lost rewards.
 */
using Engine.Content;
using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Kitchen.Collections;

namespace Game.Places.Saving;

/// <summary>Resets all places to their initial states when one of them can't be built. Own scenes are kept.</summary>
[NotForPacks]
public sealed class StorageReset : Component
{
    [Setup] private List<string> keysToDelete = [];
    [Setup] private FileStorage fileStorage = null!;
    [Setup] private UnlockedCollectionsItemList? unlockedItems;

    public void ResetStorage()
    {
        foreach (var path in DataFile.FilesIn(DataFolder.Path).Where(IsReset)) SerDes.Delete(path);
        fileStorage.DeleteCharacterDataFile();
        unlockedItems?.ResetSpawnedObjectData();
        foreach (var key in keysToDelete) Settings.Delete(key);
        // Comes after the loop so that the flag survives even if its own key is among those
        // deleted.
        Settings.SetFlag(StorageKeys.WAS_RESET, true);
    }

    private static bool IsReset(string path)
    {
        var name = System.IO.Path.GetFileName(path);
        // Case matters in both tests, and the prefix exempts only names ending in "gameData", not
        // the customization file.
        return name == "customization_data.json"
            || (name.EndsWith("gameData", StringComparison.Ordinal) && !name.StartsWith(OwnScene.SavePrefix, StringComparison.Ordinal));
    }
}
