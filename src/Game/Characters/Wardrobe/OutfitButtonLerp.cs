/*
 * Slides a set of interface parts between two marked positions when one of two buttons is pressed,
 * and switches other objects on or off to match. isMovedTo is set as soon as a slide begins, so a
 * repeated press in the same direction is ignored. Both directions share one routine, and a new
 * slide replaces the one that is running.
 */
using System.Numerics;
using Engine.Interface;
using Engine.Objects;

namespace Game.Characters.Wardrobe;

/// <summary>Slides parts of the interface aside to make room for something else, and back.</summary>
public sealed class OutfitButtonLerp : Component
{
    [Setup] private List<GameobjectsToMove> objectsToMove = [];
    [Setup] private Button? onButtonClicked;
    [Setup] private Button? onBackButtonClicked;
    [Setup] private float animationDuration = 0.3f;
    [Setup] private bool isObjectsToEnable;
    [Setup] private List<SceneObject> objectsToEnable = [];
    [Setup] private bool isObjectsToDisable;
    [Setup] private List<SceneObject> objectsToDisable = [];

    private Routine? fadeRoutine;

    /// <summary>Whether the parts are aside, or on their way there.</summary>
    public bool isMovedTo { get; set; }

    protected override void OnStarted()
    {
        onButtonClicked?.OnClick += MoveTo;
        onBackButtonClicked?.OnClick += MoveBack;
    }

    protected override void OnDestroyed()
    {
        onButtonClicked?.OnClick -= MoveTo;
        onBackButtonClicked?.OnClick -= MoveBack;
    }

    [Operation]
    public void MoveBack()
    {
        if (!isMovedTo) return;
        isMovedTo = false;
        // The other objects switch back before the parts return, whereas on the way out they
        // switch only after the parts have arrived.
        SwitchOthers(false);
        StartSliding(static part => part.currentPosition);
    }

    private void MoveTo()
    {
        if (isMovedTo) return;
        isMovedTo = true;
        StartSliding(static part => part.newPosition);
    }

    private void StartSliding(Func<GameobjectsToMove, SceneObject> goal)
    {
        // Without this, two routines would write the same positions when the direction changes
        // halfway.
        StopRoutine(fadeRoutine);
        // The start is where each part is now, not its marker, so a reversed slide continues
        // without a jump.
        fadeRoutine = StartRoutine(Slide(
            [.. from part in objectsToMove
                let frame = Frame.Of(part.objectToMove)
                select (frame, frame.Position, Frame.Of(goal(part)).Position)]));
    }

    private IEnumerator<Wait> Slide((Frame Part, Vector2 From, Vector2 To)[] moves)
    {
        for (var passed = 0f; passed < animationDuration; passed += Time.Delta)
        {
            foreach (var (part, from, to) in moves) part.Position = Vector2.Lerp(from, to, passed / animationDuration);
            yield return Wait.Frame;
        }
        // The loop ends before the fraction reaches 1, so the exact goal is set here. With a
        // duration of 0 the loop is skipped and the parts arrive at once.
        foreach (var (part, _, to) in moves) part.Position = to;
        if (isMovedTo) SwitchOthers(true);
    }

    private void SwitchOthers(bool isAside)
    {
        if (isObjectsToEnable) foreach (var sceneObject in objectsToEnable) sceneObject.Active = isAside;
        if (isObjectsToDisable) foreach (var sceneObject in objectsToDisable) sceneObject.Active = !isAside;
    }

    /// <summary>A part of the interface, and the objects that mark its normal position and the one aside.</summary>
    public sealed class GameobjectsToMove
    {
        [Setup] public SceneObject objectToMove { get; private set; } = null!;
        [Setup] public SceneObject currentPosition { get; private set; } = null!;
        [Setup] public SceneObject newPosition { get; private set; } = null!;
    }
}
