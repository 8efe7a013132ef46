using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>Remembers where it was when it was created.</summary>
public sealed class Witness : Component
{
    public string Saw { get; private set; } = "";

    protected override void OnCreated() => Saw = $"{Object.Path} {Object.Position}";
}
