using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.WorldModel.Formats;

namespace Game.Places.Saving;

/// <summary>Finds rewards that are in no save file any more.</summary>
internal static class LostRewards
{
    /// <summary>
    /// Requests a search in the next place that is opened. Call this when a save file was lost, since rewards are given only once.
    /// </summary>
    public static void RequestSearch()
    {
        Settings.SetFlag(StorageKeys.WAS_RESET, true);
        Settings.Flush();
    }

    /// <summary>
    /// Adds those of the names to <paramref name="lost"/> that are in no save file. Items from the initial state of a place don't count.
    /// </summary>
    public static IEnumerator<Wait> Find(FileStorage files, IEnumerable<string> names, List<string> lost)
    {
        var countByName = new Dictionary<string, int>();
        foreach (var name in files.SavedRooms)
        {
            GameData? room = null;
            files.GetPrimaryDataFile(name).ReadRecord<GameData>(saved => room = saved);
            if (room is null) continue;
            AddToCounts(room.objects, 1);
            if (name.StartsWith(OwnScene.SavePrefix, StringComparison.Ordinal)) continue; // their initial state isn't stored
            var isCompared = false;
            files.GetRestoreDataFile(name).ReadRecord<GameData>(initialState =>
            {
                AddToCounts(initialState?.objects, -1);
                isCompared = true;
            });
            yield return Wait.Until(() => isCompared);
        }
        files.GetCharacterDataFile().ReadRecord<CharacterData>(characters => AddToCounts(characters?.Held, 1));
        lost.AddRange(names.Where(name => countByName.GetValueOrDefault(name) <= 0));

        void AddToCounts(IEnumerable<BaseData>? records, int change)
        {
            foreach (var record in BaseData.Flatten(records ?? []))
                countByName[record.name ?? ""] = countByName.GetValueOrDefault(record.name ?? "") + change;
        }
    }
}
