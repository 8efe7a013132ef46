namespace Game.WorldModel.Formats;

/// <summary>How many more things a piece of furniture has to give, by itself and from its parts.</summary>
public sealed class GeneratorData : ISaveRecord<GeneratorData>
{
    public uint numLeft;

    /// <summary>By their names: a tap, a drawer. The record is longer only where there are any.</summary>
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
