using System.Numerics;
using Engine.Objects;
using Engine.Physics;

namespace Game.WorldModel;

/// <summary>The bounds and layers of the current scene, and the drawing depth for each height in it.</summary>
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

    // Every item subscribes to this event. An ordinary event would copy the whole list whenever a listener is removed.
    private static readonly LinkedList<Action> readyListeners = [];
    private static readonly Dictionary<Action, LinkedListNode<Action>> readyListenerNodes = [];

    private static float zIndexTransformFactor;

    /// <summary>
    /// Raised when a scene with a <see cref="WorldInitializer"/> has started. Items then fall into place or snap to their points.
    /// Places that are saved don't raise it: GameLogic does the same there when everything has been restored.
    /// </summary>
    public static event Action? OnWorldReadyEvent
    {
        add
        {
            if (value is not null && !readyListenerNodes.ContainsKey(value)) readyListenerNodes[value] = readyListeners.AddLast(value);
        }
        remove
        {
            if (value is not null && readyListenerNodes.Remove(value, out var node)) readyListeners.Remove(node);
        }
    }

    /// <summary>Whether saved items are still being restored.</summary>
    public static bool IsBeingBuilt { get; set; }

    /// <summary>Components that are preparing something behind the closed curtain. Game time runs faster while there are any.</summary>
    public static HoldCounter Preparations { get; } = new();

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

    /// <summary>The bounds within which the camera can move at the moment.</summary>
    public static Vector3 MinBoundsCurrent { get; private set; }
    public static Vector3 MaxBoundsCurrent { get; private set; }

    /// <summary>The bounds of the whole scene. The depth of an object follows from its height within them.</summary>
    public static Vector3 MinBounds { get; private set; }
    public static Vector3 MaxBounds { get; private set; }

    public static float GetBottomOfTheWorld => MinBoundsCurrent.Y;
    public static float GetTopOfTheWorld => MaxBoundsCurrent.Y;
    public static float GetWorldLeftEdge => MinBoundsCurrent.X;
    public static float GetWorldRightEdge => MaxBoundsCurrent.X;

    public static void Initialize(
        LayerMask floorsLayerMask, LayerMask surfacesLayerMask,
        Vector3 minBoundsCurrent, Vector3 maxBoundsCurrent, Vector3 minBounds, Vector3 maxBounds)
    {
        FloorLayerMask = floorsLayerMask;
        SurfaceLayerMask = surfacesLayerMask;
        FloorLayer = App.LayerMaskExtensions.MaskToLayer(floorsLayerMask);
        SurfaceLayer = App.LayerMaskExtensions.MaskToLayer(surfacesLayerMask);
        UpdateBoundsCurrent(minBoundsCurrent, maxBoundsCurrent);
        UpdateBoundsForZIndex(minBounds, maxBounds);
    }

    public static void UpdateBoundsCurrent(Vector3 min, Vector3 max)
    {
        MinBoundsCurrent = min;
        MaxBoundsCurrent = max;
    }

    public static void UpdateBoundsForZIndex(Vector3 min, Vector3 max)
    {
        MinBounds = min;
        MaxBounds = max;
        // A scene without height is flat: everything in it has the same depth.
        var height = MathF.Abs(max.Y - min.Y);
        zIndexTransformFactor = height > 0 ? MathF.Abs(max.Z - min.Z) / height : 0;
    }

    /// <summary>
    /// Returns the lowest height to which something can fall from <paramref name="y"/>:
    /// the lower edge of the camera's current bounds, or that of the whole scene if <paramref name="y"/> is already below the camera's.
    /// </summary>
    public static float GetBottomBelow(float y) => y < GetBottomOfTheWorld ? MinBounds.Y : GetBottomOfTheWorld;

    /// <summary>Returns the nearest position inside the scene.</summary>
    public static Vector2 Clamp(Vector2 position) =>
        Vector2.Clamp(position, new Vector2(MinBounds.X, MinBounds.Y), new Vector2(MaxBounds.X, MaxBounds.Y));

    /// <summary>Returns the depth for a height: the lower an object stands, the nearer it is to the viewer.</summary>
    public static float CalculateZIndexForY(float y) => zIndexTransformFactor * MathF.Abs(y - MinBounds.Y) + MinBounds.Z;

    public static void Ready()
    {
        foreach (var listener in readyListeners.ToArray()) listener.Raise();
    }
}
