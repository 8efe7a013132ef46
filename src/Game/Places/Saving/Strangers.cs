using Engine.Objects;
using Game.Characters;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Places.Saving;

/// <summary>
/// What can't be built today, since the pack that it came with is missing. Its records go back into each save where they were found:
/// when the pack is there again, the toy lies in its basket, and the hat hangs on its hook.
/// </summary>
public sealed class Strangers
{
    private readonly List<(BaseData Record, Component? Holder, string Point)> all = [];
    private readonly HashSet<BaseData> written = [];

    /// <param name="holder">What it lay in or on: a container, a snap point, a person, or the room itself.</param>
    /// <param name="point">The place on a person, if she has no such place any more.</param>
    public void Add(BaseData record, Component? holder, string point = "") => all.Add((record, holder, point));

    /// <summary>Begins a save with what stood in the room by itself.</summary>
    public void AddTo(GameData room)
    {
        written.Clear();
        foreach (var (record, holder, _) in all)
            if (holder is null && written.Add(record)) room.Add(record);
    }

    /// <summary>Adds what lay in a thing, behind its door or on its points.</summary>
    public void AddTo(BaseData data, Base thing)
    {
        foreach (var (record, holder, _) in all)
        {
            if (holder is not { IsGone: false } || holder.FindAbove<Base>() != thing || !written.Add(record)) continue;
            if (holder is SnapPoint point) RecordsOf(data, point).Add(record);
            else ContentsOf(data).AddContainerData(record);
        }
    }

    /// <summary>Adds what somebody held or wore.</summary>
    public void AddTo(SnapPointData data, Character person)
    {
        foreach (var (record, holder, point) in all)
        {
            if (holder is not { IsGone: false } || holder.FindAbove<Character>() != person || !written.Add(record)) continue;
            RecordsOf(data, holder is SnapPoint ? holder.Name : point).Add(record);
        }
    }

    /// <summary>Ends a room with what lay in things that are gone by now. What people have is saved with them.</summary>
    public void AddRestTo(GameData room)
    {
        foreach (var (record, holder, _) in all)
            if (holder.Alive()?.FindAbove<Character>() is null && written.Add(record)) room.Add(record);
    }

    private static ContainerData ContentsOf(BaseData data) =>
        data.doorData?.randomItemContainerData ?? data.doorData?.containerData ?? data.randomItemContainerData ?? (data.containerData ??= new ContainerData());

    private static List<BaseData> RecordsOf(BaseData data, SnapPoint point)
    {
        var points = data.snapPointData ??= new SnapPointData();
        return point.Get<Base>() is null ? RecordsOf(points, point.Name) : points.snappablesData ??= [];
    }

    private static List<BaseData> RecordsOf(SnapPointData data, string point)
    {
        var points = data.snapPointMap ??= [];
        if (!points.TryGetValue(point, out var found)) points[point] = found = new SnapPointData();
        return found.snappablesData ??= [];
    }
}
