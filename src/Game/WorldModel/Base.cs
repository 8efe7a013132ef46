using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.WorldModel;

/// <summary>An object of the game world: its name, edges, depth and drawing order.</summary>
public sealed class Base : Component
{
    private const float lerpDistanceThreshold = 0.01f;

    [Setup] private string baseName = "";
    [Setup] private string sectionName = "";
    [Setup] private bool shouldAutoSortZIndex;

    private Serialized? _ref;
    private SceneObject? _targetTransform;
    private SortingGroup? sortingGroup;
    private Routine? lerpRoutine;
    private bool hasMovedSinceLastZUpdate = true;

    public float BottomEdgeOffset { get; private set; }
    public float TopEdgeOffset { get; private set; }
    public float LeftEdgeOffset { get; private set; }
    public float RightEdgeOffset { get; private set; }

    public bool IsLerping { get; private set; }

    public bool HasCreatedParentShim { get; private set; }

    /// <summary>The order set last by <see cref="SetSortingOrder"/>, plus all changes since then.</summary>
    public int SortingOrderOffset { get; private set; }

    /// <summary>The object that has to be moved to move this one: its parent shim if there is one, otherwise the object itself.</summary>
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

    // The edges ignore running animations: on a rocking boat the visible position changes all the time.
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

    /// <summary>Measures the edges. Call it after a change of size or shape.</summary>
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

    /// <summary>Sets the depth that belongs to the height of the lower edge.</summary>
    public void UpdateZIndex() => UpdateZIndexForY(BaseTransform.RestPosition.Y);

    /// <summary>Sets the depth that belongs to another height: a falling item is drawn at the depth where it will land.</summary>
    public void UpdateZIndexForY(float y)
    {
        TargetPosition = TargetPosition with { Z = World.CalculateZIndexForY(GetBottomEdgeCoordinateForY(y)) };
        hasMovedSinceLastZUpdate = false;
    }

    /// <summary>Moves the object smoothly to a destination, which may be moving itself.</summary>
    /// <param name="callback">Returns the current destination at every step; null if the destination doesn't move.</param>
    public void LerpTo(Vector3 destination, float timeToReach, Func<Vector3>? callback = null)
    {
        StopLerping();
        IsLerping = true;
        lerpRoutine = StartRoutine(Lerp(destination, timeToReach, callback));
    }

    public void StopLerping()
    {
        if (!IsLerping) return;
        StopRoutine(lerpRoutine);
        lerpRoutine = null;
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

    /// <summary>Inserts a new object between this one and its parent. From then on all moves apply to the new object.</summary>
    public void CreateParentShim()
    {
        if (HasCreatedParentShim) return;
        var shim = new SceneObject($"{Object.Name}Parent", Object.Parent) { Position = Object.Position };
        Object.SetParent(shim);
        _targetTransform = shim;
        HasCreatedParentShim = true;
    }

    /// <summary>Returns the save record of this object, without anything that it holds.</summary>
    public BaseData SerializeData()
    {
        _ref ??= Get<Serialized>();
        _ref?.EnsureID();
        var position = Object.RestPosition;
        var section = sectionName != "" ? sectionName : PackRegistry.Find(baseName);
        return new BaseData { name = baseName, section = section, refData = _ref?.Serialize(), x = position.X, y = position.Y };
    }

    public void Deserialize(BaseData data, RefDictionary? refDictionary) =>
        (_ref ??= Get<Serialized>())?.Deserialize(data.refData, refDictionary);

    private SortingGroup? FindSortingGroup() => sortingGroup = sortingGroup.Alive() ?? Get<SortingGroup>();

    private IEnumerator<Wait> Lerp(Vector3 destination, float timeToReach, Func<Vector3>? callback)
    {
        var speed = (TargetPosition - destination).Flat().Length() / timeToReach;
        while (true)
        {
            // The destination may have moved since the last step, such as a snap point on a falling plate.
            if (callback is not null) destination = callback();
            if ((TargetPosition - destination).Flat().Length() <= lerpDistanceThreshold) break;
            var nextPosition = Moves.Towards(
                TargetPosition.Flat(), destination.Flat(), timeToReach > 0 ? speed * Time.Step : float.PositiveInfinity);
            TargetPosition = new Vector3(nextPosition, Object.Position.Z);
            yield return Wait.Step;
        }
        IsLerping = false;
    }
}
