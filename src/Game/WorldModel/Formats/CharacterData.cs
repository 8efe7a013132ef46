namespace Game.WorldModel.Formats;

/// <summary>The save record of all characters: what each one holds and wears, and in which room it is.</summary>
public sealed class CharacterData : ISaveRecord<CharacterData>
{
    public Dictionary<string, SnapPointData>? snapPointDataMap = [];

    /// <summary>
    /// The scene of each character. For a character in a bag, the name of the one that holds the bag instead.
    /// Empty if the character was called away from its place, missing if it was sent home or never in a place.
    /// </summary>
    public Dictionary<string, string>? characterToSceneMap;

    /// <summary>The records of everything that any character holds or wears.</summary>
    public IEnumerable<BaseData> Held => (snapPointDataMap?.Values.AsEnumerable() ?? []).SelectMany(static points => points.Held);

    static int ISaveRecord<CharacterData>.FieldCount => 2;

    static void ISaveRecord<CharacterData>.Visit(CharacterData characters, ref SaveFields fields)
    {
        fields.Next(ref characters.snapPointDataMap);
        fields.Next(ref characters.characterToSceneMap);
    }

    /// <summary>Returns the records of everything that a character holds or wears.</summary>
    public IEnumerable<BaseData> GetHeldBy(string character) => snapPointDataMap?.GetValueOrDefault(character)?.Held ?? [];

    public void AddCharacterData(string key, SnapPointData snapPointData) => (snapPointDataMap ??= [])[key] = snapPointData;

    public override string ToString() => string.Join(", ", (snapPointDataMap ?? []).Select(entry => $"{entry.Key} - {entry.Value}"));
}
