using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.WorldModel;

/// <summary>Holds items, as a basket does. They are drawn between its back and front, and are moved and saved with it.</summary>
public class Container : Component, IContentChecked
{
    private const int BACK_SORTING_ORDER = -50;
    private const int FRONT_SORTING_ORDER = 0;
    private const int OBJECT_SORTING_ORDER_OFFSET = 1;
    private const float LOADING_TIMEOUT = 1;
    private const float FALLING_TIMEOUT = 2;
    private const float BACK_Z_INDEX = 0;
    private const float FRONT_Z_INDEX = -0.01f;
    private const float OBJECTS_Z_INDEX_FRONT = -0.005f;
    private const float OBJECTS_Z_RANGE = 0.004f;
    private const int ContentOrderRange = FRONT_SORTING_ORDER - BACK_SORTING_ORDER - 2; // keeps the contents between back and front
    private const float RoundingTolerance = 0.01f; // fraction of the step from one sorting order to the next

    [Setup] private List<SceneObject> foregroundObjects = [];
    [Setup] private List<SceneObject> backgroundObjects = [];
    [Setup] protected List<ICover> doors = [];
    [Setup] private bool isMovable;
    [Setup] private bool allowRecipes = true;
    [Setup] private bool autoSort;
    [Setup] private bool customSorting;
    [Setup] private string customSortingLayer = "";
    [Setup] private int customSortingOrder;

    protected HashSet<Base> objects = [];

    private readonly HashSet<Snappable> snappedObjects = [];
    // Held items that have snap points themselves, each with the action that unsubscribes from those.
    private readonly Dictionary<Snappable, Action> unsubscribeActions = [];
    private List<SnapPoint> snapPoints = [];
    private List<Surface> surfaces = [];
    private Sprite? spriteRenderer; // its layer and order apply to the contents, too
    private int sortingOrderOffset;

    /// <summary>Raised when all restored contents, and then the container itself, have come to rest or have taken too long.</summary>
    public event Action? onSpawnedEvent;

    /// <summary>Whether food inside may be combined into a dish.</summary>
    public bool AllowRecipes => allowRecipes;

    public bool HasSpawned { get; private set; }

    /// <summary>The surface for small items in a container so deep that its front would hide them; null in all others.</summary>
    public Surface? Brim => surfaces.Find(static surface => !surface.IsDestroyed && surface.IsBrim);

    private bool HasOwnGroup => isMovable || autoSort;

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (FindAbove<Base>() is not { } owner) yield break;
        var savedContainer = owner.Get<ICover>() is { KeepsContents: true }
            ? owner.Object.FindBelow<Container>(inactiveToo: true)
            : owner.Get<Container>();
        if (savedContainer != this)
            yield return $"Items in {Path} are not saved: {owner.Name} can have only one Container, on itself or behind its Door";
    }

    protected override void OnCreated()
    {
        if (HasOwnGroup) SetUpGroup();
        surfaces = Object.AllBelow<Surface>();
        FindReferencePicture();
        Arrange(backgroundObjects, BACK_Z_INDEX, BACK_SORTING_ORDER);
        Arrange(foregroundObjects, FRONT_Z_INDEX, FRONT_SORTING_ORDER);
        foreach (var door in doors) door.Alive()?.RegisterContainer(this);
        snapPoints = Object.AllBelow<SnapPoint>();
        foreach (var point in snapPoints) SubscribeTo(point);
    }

    protected override void OnDestroyed()
    {
        foreach (var point in snapPoints) UnsubscribeFrom(point);
        foreach (var unsubscribe in unsubscribeActions.Values.ToArray()) unsubscribe();
    }

    [Operation]
    public void EnableSurfaces() => SetSurfacesEnabled(true);

    [Operation]
    public void DisableSurfaces() => SetSurfacesEnabled(false);

    /// <summary>Adds an item that has landed on a surface in this container and is already that surface's child.</summary>
    public void OnDraggablePlacedInsideContainer(Draggable draggable) => AddItem(draggable, draggable.LandedSurface);

    protected void AddItem(Draggable draggable, Surface? surface)
    {
        if (draggable.Get<Base>() is not { } itemBase) return;
        if (surface is not null) SetZPosition(itemBase, surface);
        if (isMovable) itemBase.SetSortingOrder(GetOrderForDepth(itemBase.Object.LocalPosition.Z));
        if (spriteRenderer is not null)
        {
            itemBase.SetSortingLayer(spriteRenderer.Layer);
            if (!isMovable) itemBase.SetSortingOrder(spriteRenderer.Order + sortingOrderOffset);
        }
        objects.Add(itemBase);
        foreach (var part in draggable.Object.Components)
            if (part is ICovered covered) covered.OnPutIntoContainer(this);
        draggable.Get<Destroyable>()?.MarkAsCannotBeDestroyed();
    }

    /// <summary>Restores the drawing order and the angle of an item that was taken out.</summary>
    public virtual void OnObjectRemoved(Draggable draggable)
    {
        if (draggable.Get<Base>() is not { } itemBase) return;
        objects.Remove(itemBase);
        draggable.Object.Angle = 0;
        // An item in the hand is already on the top layer.
        // It stays there if it was in a movable container, and is drawn lower if it was in furniture.
        if (!isMovable || !draggable.CanBeDragged) itemBase.SetSortingLayer(World.ForegroundSortingLayer);
        itemBase.SetSortingOrder(draggable.CanBeDragged ? World.SelectedSortingOrder : World.DefaultSortingOrder);
    }

    /// <summary>Sets an item's depth: the nearer it is to the surface's front edge, the further in front it is drawn.</summary>
    public void SetZPosition(Base itemBase, Surface surface)
    {
        var height = MathF.Abs(surface.GetTopEdge() - surface.GetBottomEdge());
        var heightAboveEdge = MathF.Abs(itemBase.GetBottomEdgeCoordinate - surface.GetBottomEdge());
        // A surface without height has only a front edge.
        var share = height > 0 ? heightAboveEdge / height : 0;
        itemBase.Object.LocalPosition = itemBase.Object.LocalPosition with { Z = OBJECTS_Z_RANGE * share + OBJECTS_Z_INDEX_FRONT };
    }

    public ContainerData Serialize(Func<Base, BaseData> getBaseData)
    {
        var data = new ContainerData();
        var worldToContainer = Object.RestFromWorld;
        // From back to front.
        foreach (var itemBase in objects.Where(static item => !item.IsDestroyed).OrderBy(static item => item.BaseTransform.SiblingIndex))
        {
            var record = getBaseData(itemBase);
            var position = Vector2.Transform(itemBase.Object.RestPosition, worldToContainer);
            record.x = position.X;
            record.y = position.Y;
            data.AddContainerData(record);
        }
        return data;
    }

    /// <summary>Restores the contents from a save. <see cref="Spawn"/> lets them settle in their places.</summary>
    public IEnumerator<Wait> Deserialize(ContainerData? data, Action<BaseData, Action<SceneObject?>> getObject)
    {
        objects = [];
        if (data?.objects is not { } records) yield break;
        var restoredCount = 0;
        foreach (var record in records)
        {
            getObject(record, restored =>
            {
                restoredCount++;
                if (restored.Alive() is { } item) RestoreItem(item, record);
            });
        }
        yield return Wait.Until(() => restoredCount >= records.Count);
    }

    /// <summary>Writes the contents into the record of the door that covers this container.</summary>
    public virtual void Serialize(DoorData data, Func<Base, BaseData> getBaseData, bool isSerializedScene) =>
        data.containerData = Serialize(getBaseData);

    public virtual IEnumerator<Wait> Deserialize(DoorData data, Action<BaseData, Action<SceneObject?>> getObject) =>
        Deserialize(data.containerData, getObject);

    /// <summary>Lets the restored contents settle in their places, nested containers first, and then the container itself.</summary>
    public void Spawn() => StartRoutine(SpawnContents());

    protected int CountContents() => objects.Count(static itemBase => !itemBase.IsDestroyed);

    private void SetUpGroup()
    {
        var group = Get<SortingGroup>() ?? Object.Add<SortingGroup>();
        group.Layer = customSorting && !string.IsNullOrWhiteSpace(customSortingLayer) ? customSortingLayer : World.ForegroundSortingLayer;
        group.Order = customSorting ? customSortingOrder : World.DefaultSortingOrder;
    }

    private void FindReferencePicture()
    {
        var isBehind = backgroundObjects.Count > 0;
        spriteRenderer = (isBehind ? backgroundObjects : foregroundObjects).FirstOrDefault()?.FindBelow<Sprite>(inactiveToo: true);
        if (spriteRenderer is null && isMovable) Log.Error($"Container '{Name}' is movable but no front sprite is specified!");
        else if (autoSort) sortingOrderOffset = isBehind ? OBJECT_SORTING_ORDER_OFFSET : -OBJECT_SORTING_ORDER_OFFSET;
    }

    private void Arrange(List<SceneObject> pictures, float depth, int order)
    {
        foreach (var picture in pictures)
        {
            picture.LocalPosition = picture.LocalPosition with { Z = depth };
            if (HasOwnGroup && picture.Get<Sprite>() is { } sprite) sprite.Order = order;
        }
    }

    /// <summary>Returns the sorting order for a depth. Despite rounding errors, items at one height get the same order.</summary>
    private static int GetOrderForDepth(float z) =>
        (int)((z - OBJECTS_Z_INDEX_FRONT) / -OBJECTS_Z_RANGE * ContentOrderRange - 1 - RoundingTolerance);

    private void SetSurfacesEnabled(bool on)
    {
        foreach (var surface in surfaces)
            if (!surface.IsDestroyed) surface.Collider.Enabled = on;
    }

    private void RestoreItem(SceneObject item, BaseData record)
    {
        item.SetParent(Object);
        item.LocalPosition = new Vector3(record.x, record.y, item.Position.Z);
        if (item.Get<Base>() is { } itemBase) objects.Add(itemBase);
        item.Get<Draggable>()?.SetRestoredContainer(this);
        item.Get<Destroyable>()?.MarkAsCannotBeDestroyed(); // or a bin nearby could destroy it
    }

    private IEnumerator<Wait> SpawnContents()
    {
        foreach (var itemBase in objects.ToArray())
        {
            if (itemBase.Alive()?.Get<Container>() is not { HasSpawned: false } nested) continue;
            nested.Object.Active = true;
            nested.Spawn();
            yield return Wait.Until(() => nested.IsDestroyed || nested.HasSpawned);
        }
        var items = objects.Select(static itemBase => itemBase.Alive()?.Get<Draggable>()).OfType<Draggable>()
            // Characters are still inactive and left out.
            .Where(static item => item.Object.IsActive && item.Get<Container>() is null).ToList();
        foreach (var item in items) item.Spawned(forceSetSpawned: true); // a character may have been elsewhere in the place before
        // The place opens only after this, so an item that never lands must not block it.
        var deadline = Time.Now + LOADING_TIMEOUT;
        yield return Wait.Until(() => Time.Now >= deadline || items.TrueForAll(HasSettled));

        if (Get<Draggable>() is { } draggable && Get<Snappable>() is not { IsSnapped: true })
        {
            draggable.Spawned();
            deadline = Time.Now + FALLING_TIMEOUT;
            yield return Wait.Until(() => Time.Now >= deadline || HasSettled(draggable));
        }
        HasSpawned = true;
        onSpawnedEvent.Raise();
    }

    private static bool HasSettled(Draggable item) =>
        item.IsDestroyed || item.CurrentState is not (Draggable.State.Spawning or Draggable.State.InitialFall or Draggable.State.Dropped);

    private void SubscribeTo(SnapPoint point)
    {
        point.OnSnappedEvent += RefreshSnappedObjects;
        point.OnUnsnappedEvent += RefreshSnappedObjects;
    }

    private void UnsubscribeFrom(SnapPoint point)
    {
        point.OnSnappedEvent -= RefreshSnappedObjects;
        point.OnUnsnappedEvent -= RefreshSnappedObjects;
    }

    /// <summary>Draws everything on the container's snap points, and whatever is snapped to that, on the container's layer.</summary>
    private void RefreshSnappedObjects()
    {
        snappedObjects.Clear();
        foreach (var point in snapPoints)
        {
            foreach (var held in point.CurrentSnappables)
            {
                if (held.IsDestroyed || !snappedObjects.Add(held)) continue;
                held.SetSortingLayer(spriteRenderer?.Layer);
                SubscribeToPointsOf(held);
            }
        }
    }

    private void SubscribeToPointsOf(Snappable held)
    {
        if (unsubscribeActions.ContainsKey(held)) return;
        var points = held.Object.AllBelow<SnapPoint>();
        if (points.Count == 0) return;
        foreach (var point in points) SubscribeTo(point);
        unsubscribeActions[held] = Unsubscribe;
        held.OnUnsnappedEvent += Unsubscribe;

        void Unsubscribe()
        {
            held.OnUnsnappedEvent -= Unsubscribe;
            unsubscribeActions.Remove(held);
            foreach (var point in points) UnsubscribeFrom(point);
        }
    }
}
