using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>Records its path and position at the moment of its creation.</summary>
public sealed class Witness : Component
{
    public string Saw { get; private set; } = "";

    protected override void OnCreated() => Saw = $"{Object.Path} {Object.Position}";
}
