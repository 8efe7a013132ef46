using Engine.Objects;

namespace Game.WorldModel.Made;

/// <summary>Names for things that a child doesn't want to name: a word for the kind, and a number.</summary>
public sealed class DiyDefaultNames : Asset
{
    [Setup] private List<DiyTypeToName> diyTypeToNames = [];

    public string GetPrefixFor(DiyObjectType type) => diyTypeToNames.FindLast(entry => entry.objectType == type)?.namePrefix ?? "";

    /// <summary>For the next thing of this kind.</summary>
    public string GetDefaultNameFor(DiyObjectType type) => GetDefaultNameFor(type, DIYObjectLibrary.Instance!.GetTakenNamesFor(type));

    /// <summary>The first free number after as many as there are names.</summary>
    public string GetDefaultNameFor(DiyObjectType type, IReadOnlySet<string>? takenNames)
    {
        var prefix = GetPrefixFor(type);
        var number = (takenNames?.Count ?? 0) + 1;
        while (takenNames?.Contains($"{prefix}{number}") == true) number++;
        return $"{prefix}{number}";
    }

    /// <summary>The word for one kind.</summary>
    public sealed class DiyTypeToName
    {
        [Setup] public DiyObjectType objectType { get; set; }
        [Setup] public string namePrefix { get; set; } = "";
    }
}
