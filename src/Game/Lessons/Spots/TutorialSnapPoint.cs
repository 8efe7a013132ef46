using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.Guided;
using Game.UserScenes;
using Game.WorldModel;

namespace Game.Lessons.Spots;

/// <summary>A marked spot on which the thing of one lesson is to be put. It shines once when that has come, and is gone.</summary>
public sealed class TutorialSnapPoint : Component
{
    private const int MostSurfaces = 16; // below one another
    private const string ON_SNAPPED_ANIM_TRIGGER = "OnSnapped";

    private static readonly List<TutorialSnapPoint> snapPoints = [];

    [Setup] private TutorialManager.Tutorials channel;
    [Setup] private float proximityThreshold = 0.25f;
    [Setup] private StaticObjectPlacer? staticObjectPlacer;
    [Setup] private InteractionList OnSnappedSceneEvent = new();
    [Setup] private TutorialUIManager? tutorialUIManager;

    /// <summary>Something has reached its spot.</summary>
    public static event Action? onSnappedEvent;

    /// <summary>Those that wait for something, in the order in which they appeared.</summary>
    public static IReadOnlyList<TutorialSnapPoint> SnapPoints => snapPoints;

    public TutorialManager.Tutorials Channel => channel;

    public float ProximityThresholdSquared => proximityThreshold * proximityThreshold;

    protected override void OnEnabled() => snapPoints.Add(this);

    protected override void OnDisabled() => snapPoints.Remove(this);

    /// <summary>A table may stand lower by now than when the place was new. Its spot comes down to where the thing will rest; one on the floor stays there.</summary>
    public void ComeDownFor(Draggable awaited)
    {
        var place = Object.Position.Flat();
        if (Space.Ray(place, -Vector2.UnitY, 0, World.FloorLayerMask).Collider is not null) return;
        Span<Hit> hits = new Hit[MostSurfaces];
        var count = Space.Ray(place, -Vector2.UnitY, place.Y - World.GetBottomOfTheWorld, hits, World.SurfaceLayerMask);
        foreach (var hit in hits[..count])
        {
            if (hit.Collider!.Get<Surface>() is not { } surface || surface.FindAbove<Draggable>() is not null || !awaited.CanLandOnSurface(surface)) continue;
            Object.Position = new Vector3(hit.Point, Object.Position.Z);
            return;
        }
    }

    public void OnSnapped(TutorialSnappable arrived)
    {
        Log.Info($"Snappable '{arrived.Name}' snapped to '{Name}'");
        staticObjectPlacer.Alive()?.Place();
        if (Get<Animator>() is { } animator && animator.HasTrigger(ON_SNAPPED_ANIM_TRIGGER)) animator.SetTrigger(ON_SNAPPED_ANIM_TRIGGER);
        else OnSnappedAnimationCompleted(); // nobody waits for a clip that never comes
    }

    /// <summary>The end of the clip.</summary>
    [Operation]
    public void OnSnappedAnimationCompleted()
    {
        onSnappedEvent.Raise();
        OnSnappedSceneEvent.InvokeAll();
        Object.Active = false;
        tutorialUIManager.Alive()?.UnlockTappables();
    }
}
