using Engine.Objects;

namespace Game.Map.Starting;

/// <summary>Decides how many frames a second the game shows.</summary>
public sealed class FrameRateSetter : Component
{
    [Setup] private int targetFrameRate = 30;

    protected override void OnCreated() => Time.TargetFrameRate = targetFrameRate;
}
