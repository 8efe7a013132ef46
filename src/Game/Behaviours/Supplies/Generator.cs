using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.Behaviours.Supplies;

/// <summary>
/// Gives a new item at each touch, as a fruit crate or a box of tissues does, as long as there are any left.
/// If the finger pulls, it picks up the item.
/// </summary>
public class Generator : Component, IContentChecked, ITouchTarget, ICovered
{
    private const float DragOutThreshold = 0.3f; // distance that the finger has to move; one that only rests moves less

    [Setup] private List<SceneObject> generatedObjects = [];
    [Setup] private SceneObject? parent;
    [Setup] protected SceneObject? generatedStartPosition;
    [Setup] protected SceneObject? generatedEndPosition;
    [Setup] protected float moveTime;
    [Setup] private Vector2 randomPositionVariability;
    [Setup] protected uint maxObjsGenerated = 20;

    private readonly HashSet<string> generatedObjNames = [];
    private uint? numLeft; // null until the first one was taken
    private bool isEnabled = true;
    private Base? _base;
    private Animator? animator;
    private Vector2? touchedAt; // screen position of the finger while it is down
    private Draggable? newItem; // the item given at this touch

    public enum Triggers { OnGenerate, OnCantGenerate }

    /// <summary>The templates of the items that it can give.</summary>
    public IReadOnlyList<SceneObject> GeneratedObjects => generatedObjects;

    public uint MaxObjsGenerated => maxObjsGenerated;

    [Setup] public bool ObeysMaxLimit { get; private set; } = true;

    public string GeneratorName => _base?.GetName() ?? Name;

    protected uint numLeftToGenerate
    {
        get => numLeft ?? maxObjsGenerated;
        set => numLeft = value;
    }

    /// <summary>Whether the generator gives copies of templates, and so needs some.</summary>
    protected virtual bool GivesCopies => true;

    protected override void OnCreated()
    {
        _base = Get<Base>();
        animator = Get<Animator>();
        InputHandler.OnTapStartEvent += OnTouchStart;
        InputHandler.OnDragStartEvent += OnDragStart;
        InputHandler.OnDraggedEvent += OnPulled;
        InputHandler.OnPointerUpEvent += OnTouchEnd;
        Generated.OnDestroyedEvent += Regenerate;
        if (generatedObjects.Count == 0 && GivesCopies) Log.Error($"{GeneratorName} has no Generated objects set");
        foreach (var template in generatedObjects)
            if (template.Get<Base>() is { } templateBase) generatedObjNames.Add(templateBase.GetName());
    }

    protected override void OnDestroyed()
    {
        InputHandler.OnTapStartEvent -= OnTouchStart;
        InputHandler.OnDragStartEvent -= OnDragStart;
        InputHandler.OnDraggedEvent -= OnPulled;
        InputHandler.OnPointerUpEvent -= OnTouchEnd;
        Generated.OnDestroyedEvent -= Regenerate;
    }

    [Operation]
    public void Enable() => isEnabled = true;

    [Operation]
    public void Disable() => isEnabled = false;

    /// <summary>Gives one item, if there are any left.</summary>
    [Operation]
    public virtual void Generate()
    {
        if (generatedObjects.Count == 0 || !isEnabled || (ObeysMaxLimit && numLeftToGenerate == 0)) return;
        var template = generatedObjects[GameRandom.Shared.Next(generatedObjects.Count)];
        var item = template.Copy(StartPosition, parent.Alive());
        numLeftToGenerate--;
        ReleaseItem(item);
    }

    /// <summary>Makes another item available when one with the same name was destroyed.</summary>
    public void Regenerate(string trashedObjName)
    {
        if (generatedObjNames.Contains(trashedObjName)) numLeftToGenerate = Math.Min(maxObjsGenerated, numLeftToGenerate + 1);
    }

    /// <summary>
    /// Makes one item available for each that has left the place, for example in a bag.
    /// Otherwise, the generator would stay empty permanently. Called when the place has been restored.
    /// </summary>
    public void Replenish()
    {
        // A present would be full again in each place to which it is carried.
        if (!GivesCopies || FindAbove<Draggable>() is not null) return;
        var itemsHere = (uint)Scenes.All<Generated>().Count(item => generatedObjNames.Contains(item.Get<Base>()?.GetName() ?? ""));
        numLeftToGenerate = Math.Max(numLeftToGenerate, maxObjsGenerated - Math.Min(itemsHere, maxObjsGenerated));
    }

    void ICovered.OnCoversChanged() => Enabled = !Covers.IsCovered(Object.Parent);

    public GeneratorData SerializeData() => new() { numLeft = numLeftToGenerate };

    public void DeserializeData(GeneratorData data) => numLeftToGenerate = data.numLeft;

    protected Vector3 StartPosition => (generatedStartPosition.Alive() ?? Object).Position;

    /// <summary>Lets a new item glide to a random place near the end position.</summary>
    protected void ReleaseItem(SceneObject item)
    {
        var endPosition = (generatedEndPosition.Alive() ?? Object).Position;
        // The random place must not be outside the room.
        var offset = new Vector2(GetRandomOffset(randomPositionVariability.X), GetRandomOffset(randomPositionVariability.Y));
        var position = World.Clamp(endPosition.Flat() + offset);
        (item.Get<Generated>() ?? item.Add<Generated>()).OnGenerated(position, moveTime, this);
        if (touchedAt is not null) newItem = item.Get<Draggable>();
    }

    private void OnTouchStart(Hit hit)
    {
        touchedAt = null;
        newItem = null;
        if (hit.Collider?.Object != Object) return;
        touchedAt = InputHandler.Instance?.CurrentTouchScreenPosition;
        Generate();
        var trigger = ObeysMaxLimit && numLeftToGenerate == 0 ? Triggers.OnCantGenerate : Triggers.OnGenerate;
        animator?.SetTrigger(trigger.ToString());
    }

    /// <summary>Keeps the camera still when the finger pulls at a new item.</summary>
    private void OnDragStart(Hit hit, ref bool hasPickedUpObject) => hasPickedUpObject |= newItem.Alive() is not null;

    private void OnPulled(Hit hit)
    {
        if (touchedAt is not { } start || newItem.Alive() is not { CanBePickedUp: true } item
            || Camera.Main is not { } camera || InputHandler.Instance is not { } inputHandler)
            return;
        if (Vector2.Distance(camera.ScreenToWorld(start), inputHandler.CurrentTouchPosition) < DragOutThreshold) return;
        touchedAt = null;
        newItem = null;
        item.SetPosition(inputHandler.CurrentTouchPosition - new Vector2(0, item.GetDragHeight() / 2));
        DraggableSwapper.Swap(item);
    }

    private void OnTouchEnd(Hit hit)
    {
        touchedAt = null;
        newItem = null;
    }

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (!GivesCopies || !ObeysMaxLimit) yield break;
        if (FindAbove<Serialized>() is null)
            yield return $"{Path} is full again at each visit: it is saved only if it or an object above it has a Serialized component";
        foreach (var template in generatedObjects)
            if (template.Get<Generated>() is null)
                yield return $"{Path} can stay empty permanently: without a Generated component, {template.Name} can't be given again";
    }

    private static float GetRandomOffset(float maxOffset) => (GameRandom.Shared.NextSingle() * 2 - 1) * maxOffset;
}
