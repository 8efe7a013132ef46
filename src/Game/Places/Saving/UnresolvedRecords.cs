using Engine.Objects;
using Game.Characters;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

/// <summary>
/// Keeps records that can't be built at the moment, for example because their pack is missing.
/// Each save contains them where they were found, so the items reappear there when the pack is installed again.
/// </summary>
public sealed class UnresolvedRecords
{
    private readonly List<(BaseData Record, Component? Holder, string Point)> entries = [];
    private readonly HashSet<BaseData> charactersElsewhere = [];
    private readonly HashSet<BaseData> written = [];

    /// <param name="holder">The container, snap point or character that held the item; null for the place itself.</param>
    /// <param name="point">The name of the character's snap point, if the character no longer has it.</param>
    public void Add(BaseData record, Component? holder, string point = "") => entries.Add((record, holder, point));

    /// <summary>Marks the record of a character that isn't missing, but in another place or at another position here.</summary>
    public void MarkAsElsewhere(BaseData character) => charactersElsewhere.Add(character);

    /// <summary>Starts a save. Has to be called before the other methods.</summary>
    public void StartSave()
    {
        written.Clear();
        entries.RemoveAll(entry => charactersElsewhere.Contains(entry.Record)
            ? IsOutdated(entry.Record, entry.Holder)
            : WasCalled(entry.Record, entry.Holder));
    }

    /// <summary>Adds the records that belonged to an item, its door or its snap points.</summary>
    public void AddTo(BaseData data, Base item)
    {
        foreach (var (record, holder, _) in entries)
        {
            if (holder is not { IsDestroyed: false } || holder.FindAbove<Base>() != item || !written.Add(record)) continue;
            if (holder is SnapPoint point) GetRecords(data, point).Add(record);
            else GetContents(data).AddContainerData(record);
        }
    }

    /// <summary>Adds the records that a character held or wore.</summary>
    public void AddTo(SnapPointData data, Character character)
    {
        foreach (var (record, holder, point) in entries)
        {
            if (holder is not { IsDestroyed: false } || holder.FindAbove<Character>() != character || !written.Add(record)) continue;
            GetRecords(data, holder is SnapPoint ? holder.Name : point).Add(record);
        }
    }

    /// <summary>
    /// Adds the records that belonged to the place itself, and those whose holders no longer exist. Has to be called last,
    /// since a character that is in the place is built from the first record that contains it.
    /// </summary>
    public void AddTo(GameData room)
    {
        foreach (var (record, holder, _) in entries)
            if (holder.Alive()?.FindAbove<Character>() is null && written.Add(record)) room.Add(record);
    }

    /// <summary>
    /// Whether a character of this place was called after its pack was installed again. Bags in hands don't belong to the place.
    /// </summary>
    private static bool WasCalled(BaseData record, Component? holder) =>
        holder.Alive()?.FindAbove<Character>() is null
            && CharacterList.AllCharacters.Any(character => !character.IsDestroyed && character.GetName() == record.name);

    /// <summary>
    /// Whether a character's record belongs to a bag that nobody holds any more, or whose carrier holds the character already.
    /// </summary>
    private static bool IsOutdated(BaseData record, Component? holder) =>
        holder is not null
            && (holder.Alive()?.FindAbove<Character>() is not { } carrier
                || carrier.Object.AllBelow<Character>(inactiveToo: true).Exists(character => character.GetName() == record.name));

    private static ContainerData GetContents(BaseData data) =>
        data.doorData?.randomItemContainerData ?? data.doorData?.containerData ?? data.randomItemContainerData
            ?? (data.containerData ??= new ContainerData());

    private static List<BaseData> GetRecords(BaseData data, SnapPoint point)
    {
        var points = data.snapPointData ??= new SnapPointData();
        return point.Get<Base>() is null ? GetRecords(points, point.Name) : points.snappablesData ??= [];
    }

    private static List<BaseData> GetRecords(SnapPointData data, string point)
    {
        var points = data.snapPointMap ??= [];
        if (!points.TryGetValue(point, out var found)) points[point] = found = new SnapPointData();
        return found.snappablesData ??= [];
    }
}
