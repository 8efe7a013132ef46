using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>What every thing needs to know of the scene around it: its edges, its floors, and how height becomes depth.</summary>
public static class World
{
    public const int DEFAULT_SORTING_ORDER = 0;
    public const int SELECTED_SORTING_ORDER = 10;
    public const string STATIC_BG_SORTING_LAYER = "StaticBackground";
    public const string INTERACTIVE_BG_SORTING_LAYER = "Generators";
    public const string FOREGROUND_SORTING_LAYER = "Foreground";
    public const string CHARACTERS_SORTING_LAYER = "Characters";
    public const string SELECTED_SORTING_LAYER = "Dragged";
    public const string ACTIVE_MIC_SORTING_LAYER = "Active Mic";
    public const string HELD_SORTING_LAYER = "Held Object";
    public const string DRAGGED_HELD_SORTING_LAYER = "Dragged Held Object";

    // Every thing waits for the world. A plain event would copy all its listeners whenever one of them goes.
    private static readonly LinkedList<Action> waiting = [];
    private static readonly Dictionary<Action, LinkedListNode<Action>> placesOfWaiting = [];

    private static float zIndexTransformFactor;

    public static event Action? OnWorldReadyEvent
    {
        add
        {
            if (value is not null && !placesOfWaiting.ContainsKey(value)) placesOfWaiting[value] = waiting.AddLast(value);
        }
        remove
        {
            if (value is not null && placesOfWaiting.Remove(value, out var place)) waiting.Remove(place);
        }
    }

    /// <summary>What was saved is still on its way back to where it lay.</summary>
    public static bool IsBeingBuilt { get; set; }

    /// <summary>Who prepares something else behind a closed curtain. Time hurries for them, too.</summary>
    public static Holds Preparations { get; } = new();

    public static int DefaultSortingOrder => DEFAULT_SORTING_ORDER;
    public static int SelectedSortingOrder => SELECTED_SORTING_ORDER;
    public static string StaticBGSortingLayer => STATIC_BG_SORTING_LAYER;
    public static string InteractiveBGSortingLayer => INTERACTIVE_BG_SORTING_LAYER;
    public static string ForegroundSortingLayer => FOREGROUND_SORTING_LAYER;
    public static string CharactersSortingLayer => CHARACTERS_SORTING_LAYER;
    public static string SelectedSortingLayer => SELECTED_SORTING_LAYER;
    public static string ActiveMicSortingLayer => ACTIVE_MIC_SORTING_LAYER;
    public static string HeldObjectSortingLayer => HELD_SORTING_LAYER;
    public static string DraggedHeldObjectSortingLayer => DRAGGED_HELD_SORTING_LAYER;

    public static LayerMask FloorLayerMask { get; private set; }
    public static LayerMask SurfaceLayerMask { get; private set; }
    public static int FloorLayer { get; private set; }
    public static int SurfaceLayer { get; private set; }

    /// <summary>The reach of the camera just now.</summary>
    public static Vector3 MinBoundsCurrent { get; private set; }
    public static Vector3 MaxBoundsCurrent { get; private set; }

    /// <summary>Height and depth of the scene, which fix how deep a thing at some height is drawn.</summary>
    public static Vector3 MinBounds { get; private set; }
    public static Vector3 MaxBounds { get; private set; }

    public static float GetBottomOfTheWorld => MinBoundsCurrent.Y;
    public static float GetTopOfTheWorld => MaxBoundsCurrent.Y;
    public static float GetWorldLeftEdge => MinBoundsCurrent.X;
    public static float GetWorldRightEdge => MaxBoundsCurrent.X;

    public static void Initialize(LayerMask floorsLayerMask, LayerMask surfacesLayerMask, Vector3 minBoundsCurrent, Vector3 maxBoundsCurrent, Vector3 minBounds, Vector3 maxBounds)
    {
        (FloorLayerMask, SurfaceLayerMask) = (floorsLayerMask, surfacesLayerMask);
        (FloorLayer, SurfaceLayer) = (App.LayerMaskExtensions.MaskToLayer(floorsLayerMask), App.LayerMaskExtensions.MaskToLayer(surfacesLayerMask));
        UpdateBoundsCurrent(minBoundsCurrent, maxBoundsCurrent);
        UpdateBoundsForZIndex(minBounds, maxBounds);
    }

    public static void UpdateBoundsCurrent(Vector3 min, Vector3 max) => (MinBoundsCurrent, MaxBoundsCurrent) = (min, max);

    public static void UpdateBoundsForZIndex(Vector3 min, Vector3 max)
    {
        (MinBounds, MaxBounds) = (min, max);
        // A scene without height is flat: everything in it has the same depth.
        var height = MathF.Abs(max.Y - min.Y);
        zIndexTransformFactor = height > 0 ? MathF.Abs(max.Z - min.Z) / height : 0;
    }

    /// <summary>How far down something can fall. Where the view is on another floor, its lower edge is none for what lies below that.</summary>
    public static float GetBottomBelow(float y) => y < GetBottomOfTheWorld ? MinBounds.Y : GetBottomOfTheWorld;

    /// <summary>The nearest place that lies within the scene.</summary>
    public static Vector2 Clamp(Vector2 place) => Vector2.Clamp(place, new Vector2(MinBounds.X, MinBounds.Y), new Vector2(MaxBounds.X, MaxBounds.Y));

    /// <summary>The lower a thing stands, the nearer it is.</summary>
    public static float CalculateZIndexForY(float y) => zIndexTransformFactor * MathF.Abs(y - MinBounds.Y) + MinBounds.Z;

    public static void Ready()
    {
        foreach (var listener in waiting.ToArray()) listener.Raise();
    }
}
