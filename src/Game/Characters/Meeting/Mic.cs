using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Characters.Meeting;

/// <summary>A microphone. A character sings when it gets one into its hand, or when it is put down near one on a stand.</summary>
public sealed class Mic : Component
{
    private const float PositionTolerance = 0.02f; // a character that stands further away wasn't using the microphone
    private const float HeadMoveDuration = 0.3f;
    private const float MinRodShare = 0.4f; // shortest length of the rod, as a share of its original length

    [Setup] private SceneObject? charPosition; // where the singer stands; null for a microphone that is held in the hand
    [Setup] private SceneObject? head; // the upper end of a stand, which moves to the height of the singer's mouth
    [Setup] private SceneObject? rod; // the part of a stand that becomes longer or shorter for this

    private Base? _base;
    private Character? currentCharacter;
    private float lowestHead;
    private float rodLength;

    public static event Action<Mic>? OnEnabledEvent;
    public static event Action<Mic>? OnDisabledEvent;

    /// <summary>Whether a character can step up to the microphone: no other is standing at it, and none is carrying it.</summary>
    public bool IsAvailable =>
        charPosition is not null && FindAbove<Character>() is null
            && !(currentCharacter.Alive() is { Object.Active: true } singer && IsAtSingerPosition(singer));

    protected override void OnCreated()
    {
        _base = Get<Base>();
        lowestHead = head?.LocalPosition.Y ?? 0;
        rodLength = rod?.Get<Sprite>()?.Bounds.Size.Y ?? 0;
    }

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled() => OnDisabledEvent.Raise(this);

    /// <summary>Whether a character stands at the singer's position.</summary>
    public bool IsAtSingerPosition(Character character) =>
        charPosition is not null && Vector2.Distance(charPosition.Position.Flat(), character.Object.Position.Flat()) < PositionTolerance;

    /// <summary>Moves a character to the microphone, and the upper end of the stand to its mouth.</summary>
    public void SnapCharacter(Character character)
    {
        if (charPosition is not null) character.SetPosition(charPosition);
        currentCharacter = character;
        if (character.Object.FindBelow<Mouth>() is { } mouth)
            StartMovingHead(charPosition, mouth.Object.Position.Y - character.Object.Position.Y);
        _base?.SetSortingLayer(World.ActiveMicSortingLayer);
    }

    public void UnsnapCharacter(Character character)
    {
        if (character != currentCharacter) return;
        currentCharacter = null;
        _base?.SetSortingLayer(World.ForegroundSortingLayer);
    }

    /// <param name="mouthHeight">Height of the mouth above the singer's feet.</param>
    private void StartMovingHead(SceneObject? standingPoint, float mouthHeight)
    {
        if (standingPoint is null || head is null || rod is null) return;
        var height = (standingPoint.Position.Y + mouthHeight - head.Parent!.Position.Y) / head.Parent.Scale.Y;
        StartRoutine(MoveHead(head, rod, MathF.Max(height, lowestHead - rodLength * (1 - MinRodShare))));
    }

    private IEnumerator<Wait> MoveHead(SceneObject headObject, SceneObject rodObject, float targetHeight)
    {
        var startHeight = headObject.LocalPosition.Y;
        for (var time = 0f; time < HeadMoveDuration;)
        {
            time += Time.Delta;
            var currentHeight = float.Lerp(startHeight, targetHeight, MathF.Min(time / HeadMoveDuration, 1));
            headObject.LocalPosition = headObject.LocalPosition with { Y = currentHeight };
            rodObject.LocalScale = rodObject.LocalScale with { Y = (rodLength + currentHeight - lowestHead) / rodLength };
            yield return Wait.Frame;
        }
    }
}
