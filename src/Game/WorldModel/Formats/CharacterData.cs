namespace Game.WorldModel.Formats;

/// <summary>The save record of all characters: what each one holds and wears, and in which room it is.</summary>
public sealed class CharacterData : ISaveRecord<CharacterData>
{
    public Dictionary<string, SnapPointData>? snapPointDataMap = [];

    /// <summary>The room of each character: empty if the character was taken out of its room, missing if it was never in one.</summary>
    public Dictionary<string, string>? characterToSceneMap;

    /// <summary>The records of everything that any character holds or wears.</summary>
    public IEnumerable<BaseData> Held => (snapPointDataMap?.Values.AsEnumerable() ?? []).SelectMany(static points => points.Held);

    static int ISaveRecord<CharacterData>.FieldCount => 2;

    static void ISaveRecord<CharacterData>.Visit(CharacterData characters, ref SaveFields fields)
    {
        fields.Next(ref characters.snapPointDataMap);
        fields.Next(ref characters.characterToSceneMap);
    }

    public void AddCharacterData(string key, SnapPointData snapPointData) => (snapPointDataMap ??= [])[key] = snapPointData;

    public override string ToString() => string.Join(", ", (snapPointDataMap ?? []).Select(entry => $"{entry.Key} - {entry.Value}"));
}
