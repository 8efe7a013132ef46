using Engine.Content;
using Engine.Objects;
using Game.Characters;
using Game.Kitchen.Recipes;
using Game.WorldModel;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Childhood;

/// <summary>Remembers of a whole world where every single thing is, and who is where.</summary>
internal sealed class Belongings
{
    /// <summary>On days when its pack is missing nobody sees it.</summary>
    public const string ToyOfPack = "Martian";

    private readonly Dictionary<string, Thing> things;
    private readonly HashSet<(string Person, Place Place)> homes;

    public Belongings() => (things, homes) = ([], []);

    public Belongings(Belongings other) => (things, homes) = (new(other.things), [.. other.homes]);

    /// <summary>Takes down what is in the place that is open.</summary>
    public void Note(Place place)
    {
        var people = Scenes.All<Character>(inactiveToo: true).Select(static person => person.GetName()).ToHashSet();
        foreach (var (id, thing) in things.ToArray())
            if ((thing.Owner == $"{place}" || people.Contains(thing.Owner)) && CanBeSeen(thing)) things.Remove(id);
        foreach (var (id, thing) in FindAll(place)) things[id] = thing;
        homes.RemoveWhere(home => home.Place == place || (!place.IsOwn && !home.Place.IsOwn && people.Contains(home.Person)));
        foreach (var person in WhoIsHere()) homes.Add((person, place));
    }

    /// <summary>Somebody was called home from wherever she lives.</summary>
    public void SendHome(string person) => homes.RemoveWhere(home => home.Person == person && !home.Place.IsOwn);

    /// <summary>Somebody was thrown away for good, and what she had with her is left to a place.</summary>
    public void Inherit(Place place, string person)
    {
        homes.RemoveWhere(home => home.Person == person);
        foreach (var (id, thing) in things.ToArray())
            if (thing.Owner == person) things[id] = thing with { Owner = $"{place}" };
    }

    /// <summary>What was in this place, or in the hands of everybody, was damaged on the disk.</summary>
    public void Forget(Place? place)
    {
        var places = Place.All.Select(static place => $"{place}").ToHashSet();
        foreach (var (id, thing) in things.ToArray())
            if (place is null ? !places.Contains(thing.Owner) : thing.Owner == $"{place}") things.Remove(id);
        homes.RemoveWhere(home => place is null || home.Place == place);
    }

    /// <summary>What is missing in the place that has just been opened, and what is there although it is elsewhere.</summary>
    public IEnumerable<string> FindFaults(Place place)
    {
        var (here, people) = (FindAll(place), WhoIsHere());
        foreach (var (person, _) in homes.Where(home => home.Place == place && !people.Contains(home.Person))) yield return $"{person} is lost";
        foreach (var person in people)
            if (!place.IsOwn && homes.FirstOrDefault(home => home.Person == person && home.Place != place && !home.Place.IsOwn) is { Place: { } home }) yield return $"{person} is here, and in {home}";
        foreach (var (id, thing) in things)
            if ((thing.Owner == $"{place}" || people.Contains(thing.Owner)) && !here.ContainsKey(id) && CanBeSeen(thing)) yield return $"{thing.Name} of {thing.Owner} is lost";
        foreach (var (id, thing) in here)
            if (things.TryGetValue(id, out var known) && known.Owner != thing.Owner && known.Owner != $"{place}" && !people.Contains(known.Owner)) yield return $"{thing.Name} is here at {thing.Owner}, and at {known.Owner}";
    }

    private static bool CanBeSeen(Thing thing) => thing.Name != ToyOfPack || Assets.Exists<SceneObject>(ToyOfPack);

    private static Dictionary<string, Thing> FindAll(Place place)
    {
        var found = new Dictionary<string, Thing>();
        foreach (var its in Scenes.All<Base>(inactiveToo: true))
        {
            if (its.Get<Character>() is not null || its.Get<Serialized>() is not { } number || !its.Object.Active) continue;
            if (its.FindAbove<Mouth>() is not null || its.Get<Ingredient>() is { IsBeingUsedUp: true }) continue; // as good as eaten, or a dish already
            Assert.True(found.TryAdd(number.GetID(), new Thing(its.Name, HolderOf(its.Object)?.GetName() ?? $"{place}")), $"There are two of {its.Path}");
        }
        return found;
    }

    /// <summary>Who has it in her hand, or has what it lies in.</summary>
    private static Character? HolderOf(SceneObject thing)
    {
        for (var at = thing; at is not null; at = at.Get<Snappable>()?.CurrentSnapPoint?.Object ?? at.Parent)
            if (at.Get<Character>() is { } person) return person;
        return null;
    }

    private static HashSet<string> WhoIsHere() => [.. Scenes.All<Character>(inactiveToo: true).Where(static person => person.Object.Active).Select(static person => person.GetName())];

    private sealed record Thing(string Name, string Owner);
}
