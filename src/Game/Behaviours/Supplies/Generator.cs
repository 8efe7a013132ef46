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

/// <summary>A fruit crate, a box of tissues: each touch gives one more thing, as long as there are any left. Whoever pulls has it in her hand.</summary>
public class Generator : Component, IContentChecked, IAnswersTouch, ICovered
{
    private const float Pull = 0.3f; // a finger that only rests there trembles less

    [Setup] private List<SceneObject> generatedObjects = [];
    [Setup] private SceneObject? parent;
    [Setup] protected SceneObject? generatedStartPosition;
    [Setup] protected SceneObject? generatedEndPosition;
    [Setup] protected float moveTime;
    [Setup] private Vector2 randomPositionVariability;
    [Setup] protected uint maxObjsGenerated = 20;

    private readonly HashSet<string> generatedObjNames = [];
    private uint? numLeft; // all of them, until somebody has taken one
    private bool isEnabled = true;
    private Base? _base;
    private Animator? animator;
    private Vector2? touchedAt; // on the screen, for as long as the finger is down
    private Draggable? given; // at this touch

    public enum Triggers { OnGenerate, OnCantGenerate }

    /// <summary>What it may give.</summary>
    public IReadOnlyList<SceneObject> GeneratedObjects => generatedObjects;

    public uint MaxObjsGenerated => maxObjsGenerated;

    [Setup] public bool ObeysMaxLimit { get; private set; } = true;

    public string GeneratorName => _base?.GetName() ?? Name;

    protected uint numLeftToGenerate
    {
        get => numLeft ?? maxObjsGenerated;
        set => numLeft = value;
    }

    /// <summary>Whether it needs templates to give anything.</summary>
    protected virtual bool GivesCopies => true;

    protected override void OnCreated()
    {
        (_base, animator) = (Get<Base>(), Get<Animator>());
        InputHandler.OnTapStartEvent += OnTouchStart;
        InputHandler.OnDragStartEvent += OnDragStart;
        InputHandler.OnDraggedEvent += OnPulled;
        InputHandler.OnPointerUpEvent += OnTouchEnd;
        Generated.OnDestroyedEvent += Regenerate;
        if (generatedObjects.Count == 0 && GivesCopies) Log.Error($"{GeneratorName} has no Generated objects set");
        foreach (var template in generatedObjects)
            if (template.Get<Base>() is { } its) generatedObjNames.Add(its.GetName());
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

    /// <summary>Gives one thing, if it can.</summary>
    [Operation]
    public virtual void Generate()
    {
        if (generatedObjects.Count == 0 || !isEnabled || (ObeysMaxLimit && numLeftToGenerate == 0)) return;
        var template = generatedObjects[Chance.Dice.Next(generatedObjects.Count)];
        var thing = template.Copy(StartPosition, parent.Alive());
        numLeftToGenerate--;
        SendOff(thing);
    }

    /// <summary>One of its kind was thrown away: there may be another.</summary>
    public void Regenerate(string trashedObjName)
    {
        if (generatedObjNames.Contains(trashedObjName)) numLeftToGenerate = Math.Min(maxObjsGenerated, numLeftToGenerate + 1);
    }

    void ICovered.OnCoversChanged() => Enabled = !Covers.AreShutOver(Object.Parent);

    public GeneratorData SerializeData() => new() { numLeft = numLeftToGenerate };

    public void DeserializeData(GeneratorData data) => numLeftToGenerate = data.numLeft;

    protected Vector3 StartPosition => (generatedStartPosition.Alive() ?? Object).Position;

    /// <summary>Lets a new thing glide to a place near the end position.</summary>
    protected void SendOff(SceneObject thing)
    {
        var end = (generatedEndPosition.Alive() ?? Object).Position;
        // At the end of a room chance must not throw it out.
        var place = World.Clamp(new Vector2(end.X + Spread(randomPositionVariability.X), end.Y + Spread(randomPositionVariability.Y)));
        (thing.Get<Generated>() ?? thing.Add<Generated>()).OnGenerated(place, moveTime, this);
        if (touchedAt is not null) given = thing.Get<Draggable>();
    }

    private void OnTouchStart(Hit hit)
    {
        (touchedAt, given) = (null, null);
        if (hit.Collider?.Object != Object) return;
        touchedAt = InputHandler.Instance?.CurrentTouchScreenPosition;
        Generate();
        var trigger = ObeysMaxLimit && numLeftToGenerate == 0 ? Triggers.OnCantGenerate : Triggers.OnGenerate;
        animator?.SetTrigger(trigger.ToString());
    }

    /// <summary>The room stays where it is: the finger means what comes out.</summary>
    private void OnDragStart(Hit hit, ref bool hasPickedUpObject) => hasPickedUpObject |= given.Alive() is not null;

    private void OnPulled(Hit hit)
    {
        if (touchedAt is not { } start || given.Alive() is not { CanBePickedUp: true } thing || Camera.Main is not { } camera || InputHandler.Instance is not { } finger) return;
        if (Vector2.Distance(camera.ScreenToWorld(start), finger.CurrentTouchPosition) < Pull) return;
        (touchedAt, given) = (null, null);
        thing.SetPosition(finger.CurrentTouchPosition - new Vector2(0, thing.GetDragHeight() / 2));
        DraggableSwapper.Swap(thing);
    }

    private void OnTouchEnd(Hit hit) => (touchedAt, given) = (null, null);

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (!GivesCopies || !ObeysMaxLimit) yield break;
        if (FindAbove<Serialized>() is null) yield return $"{Path} is full again at each visit: how much it has left is saved only on or below something with Serialized";
        foreach (var template in generatedObjects)
            if (template.Get<Generated>() is null) yield return $"{Path} can stay empty for good: {template.Name} needs Generated to come back to it";
    }

    private static float Spread(float reach) => (Chance.Dice.NextSingle() * 2 - 1) * reach;
}
