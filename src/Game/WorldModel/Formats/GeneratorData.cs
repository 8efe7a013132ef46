namespace Game.WorldModel.Formats;

/// <summary>The save record of a generator: how many items it can still give, and how many each of its parts.</summary>
public sealed class GeneratorData : ISaveRecord<GeneratorData>
{
    public uint numLeft;

    /// <summary>The records of parts that give items themselves, such as a drawer, by their names. Written only if there are any.</summary>
    public Dictionary<string, GeneratorData>? parts;

    static int ISaveRecord<GeneratorData>.FieldCount => 2;

    static int ISaveRecord<GeneratorData>.CountFields(GeneratorData generator) => generator.parts is null ? 1 : 2;

    static void ISaveRecord<GeneratorData>.Visit(GeneratorData generator, ref SaveFields fields)
    {
        fields.Next(ref generator.numLeft);
        if (fields.IsReading || generator.parts is not null) fields.Next(ref generator.parts);
    }

    public override string ToString() => $"[numLeft: {numLeft}]";
}
