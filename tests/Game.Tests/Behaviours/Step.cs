using Game.Behaviours.Reactions;

namespace Game.Tests.Behaviours;

/// <summary>A step that takes until the test says otherwise.</summary>
public sealed class Step : Instruction
{
    public override void Begin() => SetInProgress();
}
