/*
 * Holds a count that OnCreated fills from the configured maximum; DeserializeData has to run after
 * that, or the restored count would be overwritten.
 */
using Engine.Objects;
using Game.WorldModel.Formats;

namespace Game.Behaviours;

/// <summary>Gives things when it is touched.</summary>
public class Generator : Component
{
    [Setup] private uint maxObjsGenerated = 20;

    private uint numLeftToGenerate;

    protected override void OnCreated() => numLeftToGenerate = maxObjsGenerated;

    public GeneratorData SerializeData() => new() { numLeft = numLeftToGenerate };

    public void DeserializeData(GeneratorData data) => numLeftToGenerate = data.numLeft;
}
