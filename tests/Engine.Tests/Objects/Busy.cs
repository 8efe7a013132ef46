namespace Engine.Tests.Objects;

/// <summary>Also notes the steps that come again and again.</summary>
internal sealed class Busy : Diary
{
    protected override void OnFrame() => Write("frame");

    protected override void OnLateFrame() => Write("late");

    protected override void OnPhysicsStep() => Write("step");
}
