using Engine.Objects;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.WorldModel.Formats;

namespace Game.Places.Saving;

/// <summary>Looks for things in all rooms and hands, as they were saved last.</summary>
internal static class LostThings
{
    /// <summary>A file of saved things is gone. What was given for a full page would never be given again: the next place looks for it.</summary>
    public static void BringAgain()
    {
        Settings.SetFlag(StorageKeys.WAS_RESET, true);
        Settings.Flush();
    }

    /// <summary>Finds out which of these things are nowhere any more. What a room began with stands for nothing that came later.</summary>
    public static IEnumerator<Wait> Find(FileStorage files, IEnumerable<string> names, List<string> lost)
    {
        var count = new Dictionary<string, int>();
        foreach (var name in files.SavedRooms)
        {
            GameData? room = null;
            files.GetPrimaryDataFile(name).ReadRecord<GameData>(saved => room = saved);
            if (room is null) continue;
            Add(room.objects, 1);
            if (name.StartsWith(OwnScene.SavePrefix, StringComparison.Ordinal)) continue; // how it began is kept nowhere, and there may be hundreds
            var isCompared = false;
            files.GetRestoreDataFile(name).ReadRecord<GameData>(first =>
            {
                Add(first?.objects, -1);
                isCompared = true;
            });
            yield return Wait.Until(() => isCompared);
        }
        files.GetCharacterDataFile().ReadRecord<CharacterData>(people => Add(people?.Held, 1));
        lost.AddRange(names.Where(name => count.GetValueOrDefault(name) <= 0));

        void Add(IEnumerable<BaseData>? things, int number)
        {
            foreach (var thing in BaseData.WithAllInThem(things ?? [])) count[thing.name ?? ""] = count.GetValueOrDefault(thing.name ?? "") + number;
        }
    }
}
