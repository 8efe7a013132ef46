using Game.Behaviours.Reactions;

namespace Game.Tests.Behaviours;

/// <summary>A step that lasts until a test completes it.</summary>
public sealed class Step : Instruction
{
    public override void Begin() => SetInProgress();
}
