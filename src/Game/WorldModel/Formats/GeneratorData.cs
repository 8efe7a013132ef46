namespace Game.WorldModel.Formats;

/// <summary>How many more things a generator has to give.</summary>
public sealed class GeneratorData : ISaveRecord<GeneratorData>
{
    public uint numLeft;

    static int ISaveRecord<GeneratorData>.FieldCount => 1;

    static void ISaveRecord<GeneratorData>.Visit(GeneratorData generator, ref SaveFields fields) => fields.Next(ref generator.numLeft);

    public override string ToString() => $"[numLeft: {numLeft}]";
}
