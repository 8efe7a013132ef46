namespace Engine.Tests.Objects;

/// <summary>Also records each frame and physics step.</summary>
internal sealed class UpdateRecorder : Recorder
{
    protected override void OnFrame() => RecordStep("frame");

    protected override void OnLateFrame() => RecordStep("late");

    protected override void OnPhysicsStep() => RecordStep("step");
}
