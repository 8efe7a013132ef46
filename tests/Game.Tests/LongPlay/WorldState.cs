using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.LongPlay;

/// <summary>Records where each item and each character of the whole game is.</summary>
internal sealed class WorldState
{
    /// <summary>An item from a content pack. While the pack is missing, the item is saved but not visible.</summary>
    public const string ToyOfPack = "Martian";

    private readonly Dictionary<string, Item> items;
    private readonly HashSet<(string Person, Place Place)> homes;

    public WorldState()
    {
        items = [];
        homes = [];
    }

    public WorldState(WorldState other)
    {
        items = new(other.items);
        homes = [.. other.homes];
    }

    /// <summary>Records what is in the current place.</summary>
    public void RecordPlace(Place place)
    {
        var people = Scenes.All<Character>(inactiveToo: true).Select(static person => person.GetName()).ToHashSet();
        foreach (var (id, item) in items.ToArray())
            if ((item.Owner == $"{place}" || people.Contains(item.Owner)) && IsVisible(item)) items.Remove(id);
        foreach (var (id, item) in FindAll(place)) items[id] = item;
        homes.RemoveWhere(home => home.Place == place || (!place.IsOwn && !home.Place.IsOwn && people.Contains(home.Person)));
        foreach (var person in GetCharacters()) homes.Add((person, place));
    }

    /// <summary>Records that the player has called a character away from the place where it was.</summary>
    public void RecordSentHome(string person) => homes.RemoveWhere(home => home.Person == person && !home.Place.IsOwn);

    /// <summary>Records that a character was deleted, and that its items now belong to a place.</summary>
    public void RecordDeletedCharacter(Place place, string person)
    {
        homes.RemoveWhere(home => home.Person == person);
        foreach (var (id, item) in items.ToArray())
            if (item.Owner == person) items[id] = item with { Owner = $"{place}" };
    }

    /// <summary>Forgets what was in a save file that has been damaged: that of a place, or, if null, that of the characters.</summary>
    public void Forget(Place? place)
    {
        var places = Place.All.Select(static place => $"{place}").ToHashSet();
        foreach (var (id, item) in items.ToArray())
            if (place is null ? !places.Contains(item.Owner) : item.Owner == $"{place}") items.Remove(id);
        homes.RemoveWhere(home => place is null || home.Place == place);
    }

    /// <summary>Returns what is missing in the current place, and what is there although it is known to be elsewhere.</summary>
    public IEnumerable<string> FindFaults(Place place)
    {
        var here = FindAll(place);
        var people = GetCharacters();
        foreach (var (person, _) in homes.Where(home => home.Place == place && !people.Contains(home.Person)))
            yield return $"{person} is lost";
        foreach (var person in people)
        {
            var elsewhere = homes.FirstOrDefault(home => home.Person == person && home.Place != place && !home.Place.IsOwn);
            if (!place.IsOwn && elsewhere.Place is { } other) yield return $"{person} is here, and in {other}";
        }
        foreach (var (id, item) in items)
            if ((item.Owner == $"{place}" || people.Contains(item.Owner)) && !here.ContainsKey(id) && IsVisible(item))
                yield return $"{item.Name} of {item.Owner} is lost";
        foreach (var (id, item) in here)
            if (items.TryGetValue(id, out var known) && known.Owner != item.Owner && known.Owner != $"{place}"
                && !people.Contains(known.Owner))
                yield return $"{item.Name} is here at {item.Owner}, and at {known.Owner}";
    }

    private static bool IsVisible(Item item) => item.Name != ToyOfPack || Assets.Exists<SceneObject>(ToyOfPack);

    private static Dictionary<string, Item> FindAll(Place place)
    {
        var found = new Dictionary<string, Item>();
        foreach (var item in Scenes.All<Base>(inactiveToo: true))
        {
            if (item.Get<Character>() is not null || item.Get<Serialized>() is not { } number || !item.Object.Active) continue;
            // Leaves out food that is being eaten or made into a dish.
            if (item.FindAbove<Mouth>() is not null || item.Get<Ingredient>() is { IsBeingUsedUp: true }) continue;
            Assert.True(
                found.TryAdd(number.GetID(), new Item(item.Name, HolderOf(item.Object)?.GetName() ?? $"{place}")),
                $"There are two of {item.Path}");
        }
        return found;
    }

    /// <summary>Returns the character that holds an item or its container, or null.</summary>
    private static Character? HolderOf(SceneObject item)
    {
        for (var at = item; at is not null; at = at.Get<Snappable>()?.CurrentSnapPoint?.Object ?? at.Parent)
            if (at.Get<Character>() is { } person) return person;
        return null;
    }

    private static HashSet<string> GetCharacters() =>
    [
        .. Scenes.All<Character>(inactiveToo: true).Where(static person => person.Object.Active).Select(static person => person.GetName())
    ];

    private sealed record Item(string Name, string Owner);
}
