using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>Sets how many frames per second the window tries to show.</summary>
public sealed class FrameRateSetter : Component
{
    [Setup] private int targetFrameRate = 30;

    protected override void OnCreated() => Time.TargetFrameRate = targetFrameRate;
}
