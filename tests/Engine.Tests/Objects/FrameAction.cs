using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Runs an action in each frame.</summary>
internal sealed class FrameAction : Component
{
    public Action Run { get; set; } = static () => { };

    protected override void OnFrame() => Run();
}
