using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.Guided;
using Game.UserScenes;
using Game.WorldModel;

namespace Game.PlaceTutorials.Snapping;

/// <summary>Marks the spot where the item of a tutorial belongs. When the item is there, the spot disappears after an animation.</summary>
public sealed class TutorialSnapPoint : Component
{
    private const int MaxSurfaces = 16; // that are searched below a position
    private const float MaxTableHeight = 3;
    private const string ON_SNAPPED_ANIM_TRIGGER = "OnSnapped";

    private const float PositionOnTable = 0.75f; // of a table's width; there is a cake in the middle

    private static readonly List<TutorialSnapPoint> snapPoints = [];

    [Setup] private TutorialManager.Tutorials channel;
    [Setup] private float proximityThreshold = 0.25f;
    [Setup] private string furniture = ""; // the name of the furniture below the spot; the player may have moved it
    [Setup] private StaticObjectPlacer? staticObjectPlacer;
    [Setup] private InteractionList OnSnappedSceneEvent = new();
    [Setup] private TutorialUIManager? tutorialUIManager;

    /// <summary>Raised when an item has reached its spot.</summary>
    public static event Action? onSnappedEvent;

    /// <summary>All active spots, in the order in which they appeared.</summary>
    public static IReadOnlyList<TutorialSnapPoint> SnapPoints => snapPoints;

    public TutorialManager.Tutorials Channel => channel;

    public float ProximityThresholdSquared => proximityThreshold * proximityThreshold;

    protected override void OnEnabled() => snapPoints.Add(this);

    protected override void OnDisabled() => snapPoints.Remove(this);

    /// <summary>
    /// Moves the spot to where the item will rest, since the player may have moved the furniture: onto the table, or else to the ground.
    /// A spot on the ground stays there, unless the player has put a table in front of it.
    /// </summary>
    public void MoveToFurniture(Draggable item)
    {
        var position = Object.Position.Flat();
        var isOnGround = Space.Ray(position, -Vector2.UnitY, 0, World.FloorLayerMask).Collider is not null;
        var found = isOnGround
            ? FindTableInFront(position, item)
            : FindSurfaceBelow(position, item) ?? FindOnFurniture(item) ?? FindGroundBelow(position);
        if (found is { } restingPoint) Object.Position = new Vector3(restingPoint, Object.Position.Z);
    }

    public void OnSnapped(TutorialSnappable snappable)
    {
        Log.Info($"Snappable '{snappable.Name}' snapped to '{Name}'");
        staticObjectPlacer.Alive()?.Place();
        if (Get<Animator>() is { } animator && animator.HasTrigger(ON_SNAPPED_ANIM_TRIGGER)) animator.SetTrigger(ON_SNAPPED_ANIM_TRIGGER);
        else OnSnappedAnimationCompleted(); // there is no animation that would call it
    }

    /// <summary>Called at the end of the animation.</summary>
    [Operation]
    public void OnSnappedAnimationCompleted()
    {
        onSnappedEvent.Raise();
        OnSnappedSceneEvent.InvokeAll();
        Object.Active = false;
        tutorialUIManager.Alive()?.UnlockTappables();
    }

    /// <param name="maxBottomEdge">Furniture whose bottom edge is higher is ignored, since it stands further back.</param>
    private static Vector2? FindSurfaceBelow(Vector2 position, Draggable item, float maxBottomEdge = float.PositiveInfinity)
    {
        Span<Hit> hits = new Hit[MaxSurfaces];
        var count = Space.Ray(position, -Vector2.UnitY, position.Y - World.GetBottomOfTheWorld, hits, World.SurfaceLayerMask);
        foreach (var hit in hits[..count])
        {
            if (hit.Collider!.Get<Surface>() is not { } surface || surface.FindAbove<Draggable>() is not null
                || !item.CanLandOnSurface(surface))
                continue;
            if ((surface.FindAbove<Base>()?.GetBottomEdgeCoordinate ?? float.MaxValue) < maxBottomEdge) return hit.Point;
        }
        return null;
    }

    /// <summary>Returns a point on a table in front of the spot, since items can't be put on the ground behind a table.</summary>
    private static Vector2? FindTableInFront(Vector2 position, Draggable item) =>
        item.Get<ICharacter>() is not null
            ? null
            : FindSurfaceBelow(position with { Y = position.Y + MaxTableHeight }, item, maxBottomEdge: position.Y);

    /// <summary>Returns a point on the named furniture, unless the player would have to carry the item out of the view.</summary>
    private Vector2? FindOnFurniture(Draggable item)
    {
        if (furniture == "" || Scenes.Named(furniture)?.FindBelow<Surface>() is not { } surface) return null;
        var position = new Vector2(float.Lerp(surface.GetLeftEdge(), surface.GetRightEdge(), PositionOnTable), surface.GetTopEdge());
        return MathF.Abs(position.X - item.Object.Position.X) < Camera.Main?.View.Size.X / 2 ? position : null;
    }

    private static Vector2? FindGroundBelow(Vector2 position) =>
        Space.Ray(position, -Vector2.UnitY, float.PositiveInfinity, World.FloorLayerMask) is { Collider: not null } ground
            ? ground.Point
            : null;
}
