using Engine;
using Engine.Objects;
using Game.WorldModel.DiyObjects;

namespace Game.Characters;

/// <summary>Finds out how one character greets another.</summary>
public sealed class CharInteractionsMap : Asset
{
    /// <summary>The name that stands for all characters made by players.</summary>
    public const string DIY_CHAR_NAME = "DIY";

    [Setup] private CharacterInteractions? characterInteractions;

    private Dictionary<string, Dictionary<string, string>> interactionsMap = [];

    /// <summary>Reads the table of greetings, which replaces what was read before.</summary>
    public void Initialize()
    {
        interactionsMap = [];
        foreach (var row in characterInteractions?.dataArray ?? [])
        {
            if (!interactionsMap.TryGetValue(row.Charactera, out var greetings)) interactionsMap[row.Charactera] = greetings = [];
            // A duplicate row must not prevent a place from opening.
            if (!greetings.TryAdd(row.Characterb, row.Triggera))
                Log.Error($"{Key}: {row.Charactera} has several greetings for {row.Characterb}; the first one is used");
        }
    }

    public string? GetTrigger(Character characterA, Character characterB)
    {
        var nameA = GetKey(characterA);
        var nameB = GetKey(characterB);
        var trigger = interactionsMap.GetValueOrDefault(nameA)?.GetValueOrDefault(nameB) ?? characterInteractions?.usual;
        if (trigger is null) Log.Error($"{nameA} + {nameB} => {nameA}:????");
        else Log.Info($"{nameA} + {nameB} => {nameA}:{trigger}");
        return trigger;
    }

    /// <summary>Returns the name by which tables refer to a character.</summary>
    internal static string GetKey(Character character) =>
        character.Get<DIYObject>() is null ? DIYObjectLibrary.GetNameWithoutDeviceId(character.GetName()) : DIY_CHAR_NAME;
}
