namespace Engine.Tests.Objects;

/// <summary>Also records each frame and physics step.</summary>
internal sealed class Busy : Diary
{
    protected override void OnFrame() => Write("frame");

    protected override void OnLateFrame() => Write("late");

    protected override void OnPhysicsStep() => Write("step");
}
