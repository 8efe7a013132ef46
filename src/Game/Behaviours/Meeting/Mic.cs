using Engine.Objects;
using Game.Characters;
using Game.WorldModel;

namespace Game.Behaviours.Meeting;

/// <summary>A microphone: whoever gets it in her hand, or is put down near its stand, sings.</summary>
public sealed class Mic : Component
{
    [Setup] private SceneObject? charPosition; // without it, it is made for the hand

    private Base? _base;
    private Character? currentCharacter;

    public static event Action<Mic>? OnEnabledEvent;
    public static event Action<Mic>? OnDisabledEvent;

    /// <summary>It has a place for a singer, and nobody sings there. In somebody's hand it has none: who stepped up to it would hang in the air.</summary>
    public bool IsAvailable => charPosition is not null && currentCharacter.Alive() is null && Find<Character>() is null;

    protected override void OnCreated() => _base = Get<Base>();

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled() => OnDisabledEvent.Raise(this);

    /// <summary>She stands behind it from now on.</summary>
    public void SnapCharacter(Character character)
    {
        if (charPosition is not null) character.SetPosition(charPosition);
        currentCharacter = character;
        _base?.SetSortingLayer(World.ActiveMicSortingLayer);
    }

    public void UnsnapCharacter(Character character)
    {
        if (character != currentCharacter) return;
        currentCharacter = null;
        _base?.SetSortingLayer(World.ForegroundSortingLayer);
    }
}
