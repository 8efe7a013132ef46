using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Characters.Meeting;

/// <summary>A microphone: whoever gets it in her hand, or is put down near its stand, sings.</summary>
public sealed class Mic : Component
{
    private const float SameSpot = 0.02f; // who stands a little beside it was never its singer
    private const float TimeToReach = 0.3f;
    private const float ShortestRod = 0.4f; // of its length

    [Setup] private SceneObject? charPosition; // without it, it is made for the hand

    /// <summary>On a stand: the ball that is sung into, and the rod that brings it up to the singer's mouth.</summary>
    [Setup] private SceneObject? head;
    [Setup] private SceneObject? rod;

    private Base? _base;
    private Character? currentCharacter;
    private float lowestHead;
    private float rodLength;

    public static event Action<Mic>? OnEnabledEvent;
    public static event Action<Mic>? OnDisabledEvent;

    /// <summary>It has a place for a singer, and nobody sings there. In somebody's hand it has none: who stepped up to it would hang in the air.</summary>
    public bool IsAvailable => charPosition is not null && currentCharacter.Alive() is not { Object.Active: true } && FindAbove<Character>() is null;

    protected override void OnCreated()
    {
        _base = Get<Base>();
        lowestHead = head?.LocalPosition.Y ?? 0;
        rodLength = rod?.Get<Sprite>()?.Bounds.Size.Y ?? 0;
    }

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled() => OnDisabledEvent.Raise(this);

    /// <summary>Whether a person stands just where its singer does.</summary>
    public bool IsBefore(Character character) => charPosition is not null && Vector2.Distance(charPosition.Position.Flat(), character.Object.Position.Flat()) < SameSpot;

    /// <summary>She stands behind it from now on.</summary>
    public void SnapCharacter(Character character)
    {
        if (charPosition is not null) character.SetPosition(charPosition);
        currentCharacter = character;
        if (character.Object.FindBelow<Mouth>() is { } mouth) StartReaching(charPosition, mouth.Object.Position.Y - character.Object.Position.Y);
        _base?.SetSortingLayer(World.ActiveMicSortingLayer);
    }

    public void UnsnapCharacter(Character character)
    {
        if (character != currentCharacter) return;
        currentCharacter = null;
        _base?.SetSortingLayer(World.ForegroundSortingLayer);
    }

    /// <param name="mouth">How high it is above the singer's feet.</param>
    private void StartReaching(SceneObject? singer, float mouth)
    {
        if (singer is null || head is null || rod is null) return;
        var height = singer.Position.Y + mouth - head.Parent!.Position.Y;
        StartRoutine(Reach(head, rod, MathF.Max(height, lowestHead - rodLength * (1 - ShortestRod))));
    }

    private IEnumerator<Wait> Reach(SceneObject top, SceneObject below, float height)
    {
        var from = top.LocalPosition.Y;
        for (var time = 0f; time < TimeToReach;)
        {
            time += Time.Delta;
            var now = float.Lerp(from, height, MathF.Min(time / TimeToReach, 1));
            top.LocalPosition = top.LocalPosition with { Y = now };
            below.LocalScale = below.LocalScale with { Y = (rodLength + now - lowestHead) / rodLength };
            yield return Wait.Frame;
        }
    }
}
