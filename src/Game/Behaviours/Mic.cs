using Engine.Objects;
using Game.Characters;
using Game.WorldModel;

namespace Game.Behaviours;

/// <summary>A microphone on a stand: whoever is put down near it steps up to it and sings.</summary>
public sealed class Mic : Component
{
    [Setup] private SceneObject charPosition = null!;

    private Base? _base;
    private Character? currentCharacter;

    public static event Action<Mic>? OnEnabledEvent;
    public static event Action<Mic>? OnDisabledEvent;

    /// <summary>Nobody sings at it, nor has it in her hand: who steps up to that one would hang in the air.</summary>
    public bool IsAvailable => currentCharacter.Alive() is null && Find<Character>() is null;

    protected override void OnCreated() => _base = Get<Base>();

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled() => OnDisabledEvent.Raise(this);

    /// <summary>She stands behind it from now on.</summary>
    public void SnapCharacter(Character character)
    {
        character.SetPosition(charPosition);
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
