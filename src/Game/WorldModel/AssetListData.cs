/*
 * Holds one row of an AssetList, whose fields are filled by setup data or, for the descriptive
 * ones, through the properties. Interactions pairs each reaction field with a fixed character key
 * and drops the blank ones, so a new person needs both a field and a pair there.
 */
using Engine.Objects;

namespace Game.WorldModel;

/// <summary>One thing, and the trigger that each person plays when she deals with it.</summary>
public sealed class AssetListData
{
    /// <summary>
    /// AssetList.AddCharacter compares this exactly, case included; two rows without a name count
    /// as duplicates too.
    /// </summary>
    [Setup] private string? name;
    [Setup] private string? spriteName;
    [Setup] private string? section;
    /// <summary>
    /// Starts empty rather than null, unlike the text fields.
    /// </summary>
    [Setup] private string[] attributes = [];
    [Setup] private string[] snapChannels = [];
    [Setup] private string? ingredientType;
    /// <summary>
    /// Null, "" and "  " all mean no reaction; other text is passed on untrimmed.
    /// </summary>
    [Setup] private string? vessaInteractions;
    /// <summary>
    /// Listed under the key "Ro", which doesn't follow the field's name.
    /// </summary>
    [Setup] private string? boyInteractions;
    [Setup] private string? babyInteractions;
    [Setup] private string? momInteractions;
    [Setup] private string? dadInteractions;
    [Setup] private string? grandmaInteractions;
    [Setup] private string? grandpaInteractions;
    [Setup] private string? avaInteractions;
    [Setup] private string? emmaInteractions;
    [Setup] private string? lenaInteractions;
    [Setup] private string? mayaInteractions;
    [Setup] private string? diyInteractions;

    public string? Name { get => name; set => name = value; }
    public string? Spritename { get => spriteName; set => spriteName = value; }
    public string? Section { get => section; set => section = value; }
    /// <summary>
    /// Hands out the array itself, so changing an element changes the row.
    /// </summary>
    public string[] Attributes { get => attributes; set => attributes = value; }
    public string[] SnapChannels { get => snapChannels; set => snapChannels = value; }
    public string? IngredientType { get => ingredientType; set => ingredientType = value; }

    /// <summary>The triggers by the key of the person who plays them; none where she has no reaction.</summary>
    public IEnumerable<(string Character, string Trigger)> Interactions =>
        from reaction in new[]
        {
            ("Vessa", vessaInteractions), ("Ro", boyInteractions), ("Baby", babyInteractions), ("Mom", momInteractions), ("Dad", dadInteractions),
            ("Grandma", grandmaInteractions), ("Grandpa", grandpaInteractions), ("Ava", avaInteractions), ("Emma", emmaInteractions),
            ("Lena", lenaInteractions), ("Maya", mayaInteractions), ("DIY", diyInteractions),
        }
        where !string.IsNullOrWhiteSpace(reaction.Item2)
        select (reaction.Item1, reaction.Item2!);
}
