using Engine.Objects;

namespace Engine.Tests.Content;

/// <summary>Records its path and position at the moment of its creation.</summary>
public sealed class CreationRecorder : Component
{
    public string PathAndPosition { get; private set; } = "";

    protected override void OnCreated() => PathAndPosition = $"{Object.Path} {Object.Position}";
}
