using Engine.Objects;

namespace Game.WorldModel.DiyObjects;

/// <summary>Default names for objects that the player doesn't name: a word for the kind, and a number.</summary>
public sealed class DiyDefaultNames : Asset
{
    [Setup] private List<DiyTypeToName> diyTypeToNames = [];

    public string GetPrefixFor(DiyObjectType type) => diyTypeToNames.FindLast(entry => entry.objectType == type)?.namePrefix ?? "";

    /// <summary>Returns the default name for the next object of a kind.</summary>
    public string GetDefaultNameFor(DiyObjectType type) => GetDefaultNameFor(type, DIYObjectLibrary.Instance!.GetTakenNamesFor(type));

    /// <summary>Returns a name that isn't taken. The number is at least one more than the count of taken names.</summary>
    public string GetDefaultNameFor(DiyObjectType type, IReadOnlySet<string>? takenNames)
    {
        var prefix = GetPrefixFor(type);
        var number = (takenNames?.Count ?? 0) + 1;
        while (takenNames?.Contains($"{prefix}{number}") == true) number++;
        return $"{prefix}{number}";
    }

    /// <summary>The default name of one kind, without the number.</summary>
    public sealed class DiyTypeToName
    {
        [Setup] public DiyObjectType objectType { get; set; }
        [Setup] public string namePrefix { get; set; } = "";
    }
}
