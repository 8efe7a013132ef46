using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Behaviours.Furniture;

/// <summary>Shelves that two buttons move up and down past a window. A shelf that leaves at one end comes back at the other.</summary>
public sealed class MovableShelves : Component, IContentChecked
{
    private const float ArrivalDistance = 0.05f;

    [Setup] private SceneObject shelfArea = null!;
    [Setup] private float speed = 2;
    [Setup] private float distanceToMove = 3;
    [Setup] private SceneObject upperThreshold = null!;
    [Setup] private SceneObject lowerThreshold = null!;
    [Setup] private SceneObject upperVisibilityThreshold = null!;
    [Setup] private SceneObject lowerVisibilityThreshold = null!;
    [Setup] private InteractionList onMoveStart = new();
    [Setup] private InteractionList onMoveComplete = new();

    private readonly List<Draggable> draggablesInShelf = []; // items that are drawn only inside the window
    private List<MovableShelf> shelves = [];
    private Routine? moveRoutine;

    protected override void OnStarted()
    {
        shelves = Object.AllBelow<MovableShelf>();
        Draggable.OnAnyPickedUpEvent += Unclip;
        // While a place is being restored, hidden shelves have to stay usable, so that their items can land on them.
        if (!World.IsBeingBuilt) Initialize();
    }

    /// <summary>Shows the items that fell out when the player deleted the shelves.</summary>
    protected override void OnDisabled()
    {
        foreach (var item in draggablesInShelf.ToArray())
            if (!item.IsDestroyed && !item.Object.IsBelow(Object)) Unclip(item);
    }

    protected override void OnDestroyed() => Draggable.OnAnyPickedUpEvent -= Unclip;

    /// <summary>Hides everything outside the window and makes it unusable.</summary>
    public void Initialize()
    {
        ClipNewItems();
        CheckShelves();
    }

    [Operation]
    public void MoveUp() => MoveBy(distanceToMove);

    [Operation]
    public void MoveDown() => MoveBy(-distanceToMove);

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (Get<Container>() is null)
        {
            yield return $"{Path} needs a Container on the same object: "
                + "without one, items on the floor in front of a hidden shelf are on that shelf at the next visit";
        }
    }

    /// <summary>Moves the shelves by one step. Does nothing while they are moving, since they would stop between two positions.</summary>
    private void MoveBy(float distance)
    {
        if (moveRoutine is { IsDone: false }) return;
        moveRoutine = StartRoutine(MoveTo(AreaPosition + new Vector2(0, distance)));
    }

    private IEnumerator<Wait> MoveTo(Vector2 target)
    {
        onMoveStart.InvokeAll();
        ClipNewItems();
        while (Vector2.Distance(AreaPosition, target) > ArrivalDistance)
        {
            AreaPosition = Moves.Towards(AreaPosition, target, speed * Time.Delta);
            CheckShelves();
            yield return Wait.Frame;
        }
        AreaPosition = target; // otherwise, the shelves would drift a little with each step
        CheckShelves();
        onMoveComplete.InvokeAll();
    }

    /// <summary>The position within the furniture, which the player may have turned and scaled.</summary>
    private Vector2 AreaPosition
    {
        get => Vector2.Transform(shelfArea.Position.Flat(), Object.FromWorld);
        set => shelfArea.Position = new Vector3(Vector2.Transform(value, Object.ToWorld), 0);
    }

    private void CheckShelves()
    {
        foreach (var shelf in shelves) shelf.Check(upperThreshold, lowerThreshold, upperVisibilityThreshold, lowerVisibilityThreshold);
    }

    private void ClipNewItems()
    {
        draggablesInShelf.RemoveDestroyed();
        foreach (var draggable in Object.AllBelow<Draggable>())
        {
            if (draggablesInShelf.Contains(draggable)) continue;
            draggablesInShelf.Add(draggable);
            SetMasks(draggable, MaskInteraction.Inside);
        }
    }

    private void Unclip(Draggable draggable)
    {
        if (draggablesInShelf.Remove(draggable)) SetMasks(draggable, MaskInteraction.None);
    }

    private static void SetMasks(Draggable draggable, MaskInteraction masks)
    {
        foreach (var sprite in draggable.Object.AllBelow<Sprite>(inactiveToo: true)) sprite.Masks = masks;
    }
}
