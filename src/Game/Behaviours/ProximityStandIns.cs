using Engine.Objects;
using Game.Characters;

namespace Game.Behaviours;

// Nobody finds a microphone or a swing yet. Whoever builds them deletes this file.

/// <summary>Stands in for microphones.</summary>
public sealed class Mic : Component
{
    public void SnapCharacter(Character character) { }

    public void UnsnapCharacter(Character character) { }
}

/// <summary>Stands in for the list of microphones.</summary>
public static class MicList
{
    public static Mic? FindNearbyMic(Character character) => null;
}

/// <summary>Stands in for things that people use.</summary>
public sealed class InteractionPoint : Component
{
    public event Action? onDisabledEvent;

    public string GetName() => Name;

    protected override void OnDisabled() => onDisabledEvent.Raise();
}

/// <summary>Stands in for the list of things that people use.</summary>
public static class InteractionPointsList
{
    public static InteractionPoint? FindNearbyInteractionPoint(Character character) => null;
}
