using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>Sets the frame rate.</summary>
public sealed class FrameRateSetter : Component
{
    [Setup] private int targetFrameRate = 30;

    protected override void OnCreated() => Time.TargetFrameRate = targetFrameRate;
}
