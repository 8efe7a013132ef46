using Engine.Objects;

namespace Engine.Tests.Objects;

/// <summary>Runs an action once, in the next physics step.</summary>
internal sealed class NextStepAction : Component
{
    public Action? Run { get; set; }

    protected override void OnPhysicsStep()
    {
        Run?.Invoke();
        Run = null;
    }
}
