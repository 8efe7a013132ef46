using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.WorldModel;

/// <summary>A thing of the game's world: its name, its edges, how deep it stands and how it is drawn among others.</summary>
public sealed class Base : Component
{
    private const float lerpDistanceThreshold = 0.01f;

    [Setup] private string baseName = "";
    [Setup] private string sectionName = "";
    [Setup] private bool shouldAutoSortZIndex;

    private Serialized? _ref;
    private SceneObject? _targetTransform;
    private SortingGroup? sortingGroup;
    private Routine? lerp;
    private bool hasMovedSinceLastZUpdate = true;

    public float BottomEdgeOffset { get; private set; }
    public float TopEdgeOffset { get; private set; }
    public float LeftEdgeOffset { get; private set; }
    public float RightEdgeOffset { get; private set; }

    public bool IsLerping { get; private set; }

    public bool HasCreatedParentShim { get; private set; }

    /// <summary>Sum of the order changes made here, or the order that was set last.</summary>
    public int SortingOrderOffset { get; private set; }

    /// <summary>What all moves go through: the object itself or its shim.</summary>
    public SceneObject BaseTransform => _targetTransform ?? Object;

    public Vector3 TargetPosition
    {
        get => BaseTransform.Position;
        set
        {
            BaseTransform.Position = value;
            hasMovedSinceLastZUpdate = true;
        }
    }

    // Its edges are those at rest: on a rocking boat it is seen elsewhere all the time.
    public float GetBottomEdgeCoordinate => BaseTransform.RestPosition.Y - BottomEdgeOffset;
    public float GetTopEdgeCoordinate => BaseTransform.RestPosition.Y + TopEdgeOffset;
    public float GetLeftEdgeCoordinate => BaseTransform.RestPosition.X - LeftEdgeOffset;
    public float GetRightEdgeCoordinate => BaseTransform.RestPosition.X + RightEdgeOffset;

    public bool IsAutoSortingZIndex => shouldAutoSortZIndex;

    protected override void OnCreated()
    {
        _ref = Get<Serialized>();
        _targetTransform ??= Object;
        Measure();
    }

    protected override void OnStarted() => sortingGroup = Get<SortingGroup>();

    protected override void OnLateFrame()
    {
        if (shouldAutoSortZIndex && hasMovedSinceLastZUpdate) UpdateZIndex();
    }

    protected override void OnDestroyed()
    {
        if (HasCreatedParentShim) BaseTransform.Alive()?.Destroy();
    }

    /// <summary>Finds its edges anew: whoever has given it another size or shape calls this.</summary>
    public void Measure()
    {
        if ((Get<Collider>()?.RestBounds ?? Get<Sprite>()?.Bounds) is not { } bounds) return;
        var position = Object.RestPosition;
        BottomEdgeOffset = MathF.Abs(position.Y - bounds.Min.Y);
        TopEdgeOffset = MathF.Abs(position.Y - bounds.Max.Y);
        LeftEdgeOffset = MathF.Abs(position.X - bounds.Min.X);
        RightEdgeOffset = MathF.Abs(position.X - bounds.Max.X);
    }

    public string GetName() => baseName;

    public void SetName(string name) => baseName = name;

    public float GetBottomEdgeCoordinateForY(float y) => y - BottomEdgeOffset;

    public void TurnOnZIndexAutoSort() => shouldAutoSortZIndex = true;

    public void TurnOffZIndexAutoSort() => shouldAutoSortZIndex = false;

    /// <summary>Gives it the depth that belongs to the height of its lower edge.</summary>
    public void UpdateZIndex() => UpdateZIndexForY(BaseTransform.RestPosition.Y);

    /// <summary>The same, as if it stood at another height: a falling thing is drawn where it will land.</summary>
    public void UpdateZIndexForY(float y)
    {
        TargetPosition = TargetPosition with { Z = World.CalculateZIndexForY(GetBottomEdgeCoordinateForY(y)) };
        hasMovedSinceLastZUpdate = false;
    }

    /// <summary>Glides to a place, or after a moving one.</summary>
    /// <param name="callback">Asked at every step where the place is by now.</param>
    public void LerpTo(Vector3 destination, float timeToReach, Func<Vector3>? callback = null)
    {
        StopLerping();
        IsLerping = true;
        lerp = StartRoutine(Lerp(destination, timeToReach, callback));
    }

    public void StopLerping()
    {
        if (!IsLerping) return;
        StopRoutine(lerp);
        lerp = null;
        IsLerping = false;
    }

    public void SetSortingLayerAndOrder(string layer, int changeInOrder)
    {
        SetSortingLayer(layer);
        ChangeSortingOrderBy(changeInOrder);
    }

    public void SetSortingLayer(string layer)
    {
        if (FindSortingGroup() is { } group) group.Layer = layer;
        else foreach (var sprite in Object.AllBelow<Sprite>(inactiveToo: true)) sprite.Layer = layer;
    }

    public void SetSortingOrder(int order)
    {
        if (FindSortingGroup() is { } group) group.Order = order;
        else foreach (var sprite in Object.AllBelow<Sprite>(inactiveToo: true)) sprite.Order = order;
        SortingOrderOffset = order;
    }

    public void ChangeSortingOrderBy(int changeInOrder)
    {
        if (FindSortingGroup() is { } group) group.Order += changeInOrder;
        else foreach (var sprite in Object.AllBelow<Sprite>(inactiveToo: true)) sprite.Order += changeInOrder;
        SortingOrderOffset += changeInOrder;
    }

    /// <summary>Puts an object of its own between this one and its parent; from then on all moves go through it.</summary>
    public void CreateParentShim()
    {
        if (HasCreatedParentShim) return;
        var shim = new SceneObject($"{Object.Name}Parent", Object.Parent) { Position = Object.Position };
        Object.SetParent(shim);
        _targetTransform = shim;
        HasCreatedParentShim = true;
    }

    /// <summary>This object's part of its save record; what it holds is added by others.</summary>
    public BaseData SerializeData()
    {
        _ref ??= Get<Serialized>();
        _ref?.EnsureID();
        var place = Object.RestPosition;
        var section = sectionName != "" ? sectionName : PacksOfThings.Find(baseName);
        return new BaseData { name = baseName, section = section, refData = _ref?.Serialize(), x = place.X, y = place.Y };
    }

    public void Deserialize(BaseData data, RefDictionary? refDictionary) => (_ref ??= Get<Serialized>())?.Deserialize(data.refData, refDictionary);

    private SortingGroup? FindSortingGroup() => sortingGroup ??= Get<SortingGroup>();

    private IEnumerator<Wait> Lerp(Vector3 destination, float timeToReach, Func<Vector3>? callback)
    {
        var speed = (TargetPosition - destination).Flat().Length() / timeToReach;
        while (true)
        {
            // A falling plate has moved on since the last step, and has taken along what glides to it.
            if (callback is not null) destination = callback();
            if ((TargetPosition - destination).Flat().Length() <= lerpDistanceThreshold) break;
            var next = Moves.Towards(TargetPosition.Flat(), destination.Flat(), timeToReach > 0 ? speed * Time.Step : float.PositiveInfinity);
            TargetPosition = new Vector3(next, Object.Position.Z);
            yield return Wait.Step;
        }
        IsLerping = false;
    }
}
