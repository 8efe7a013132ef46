using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// Holds a part of the interface, 1080 units high. It is shown in front of the camera, or in the world at its object's position.
/// On narrow screens, a canvas with a minimum width becomes higher and shows everything smaller, so that nothing is cut off.
/// While it is disabled, it is neither drawn nor pressed, but its objects keep running.
/// </summary>
public sealed class Canvas : SortingGroup, INaturalSize
{
    /// <summary>The usual height of the view in interface units.</summary>
    public const float Height = 1080;

    private const float ViewHeight = 10; // in world units, unless a camera shows another height

    private static readonly List<Canvas> all = [];

    [Setup] private bool inWorld;
    [Setup] private float minWidth;

    private Bounds? view; // the camera's view when the canvas was put in front of it; null in the world and on another canvas

    /// <summary>Whether the canvas stays at its object's position in the world instead of following the camera.</summary>
    public bool InWorld { get => inWorld; set => inWorld = value; }

    protected internal override bool IsInTreeOrder => true;

    protected internal override bool HidesAllWhenDisabled => true;

    /// <summary>
    /// Whether the canvas is part of the interface. In the world, only one in the front layer is: a banner, but not letters on a fridge.
    /// </summary>
    protected internal override bool IsInterface => view is not null || Layer == SortingLayers.Front;

    /// <summary>The front layer, in which a canvas lies if it names no other.</summary>
    internal override string DefaultLayer => SortingLayers.Names[^1];

    /// <summary>Keeps the canvases in front of the camera. Called before the pointer is read and before drawing.</summary>
    internal static void FollowCamera()
    {
        var currentView = CurrentView;
        foreach (var canvas in all)
            if (canvas.view is { } lastView && lastView != currentView) Frame.Of(canvas.Object).FollowView();
    }

    protected override void OnCreated() => all.Add(this);

    protected override void OnDestroyed() => all.Remove(this);

    Vector2 INaturalSize.MeasureSize(Vector2 given) => new(Height * Screen.Aspect, Height);

    /// <summary>Positions the canvas. Returns false if it isn't kept in front of the camera: in the world, and on another canvas.</summary>
    internal bool TryMoveInFrontOfCamera(out Vector2 size)
    {
        view = null;
        size = default;
        if (Object.Parent?.FindAbove<Canvas>() is not null) return false;
        if (inWorld)
        {
            if (Object.LocalScale == Vector3.One) Object.LocalScale = new Vector3(ViewHeight / Height);
            return false;
        }
        // An object without a scene is still being built on another thread, and no camera shows it yet.
        var cameraView = Object.Scene is null ? DefaultView : CurrentView;
        var scale = cameraView.Size.Y / Height;
        if (cameraView.Size.X < minWidth * scale) scale = cameraView.Size.X / minWidth;
        var z = Object.LocalPosition.Z + (Object.Parent?.Position.Z ?? 0);
        Object.SetWorldTransform(Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(cameraView.Center), z);
        view = cameraView;
        size = cameraView.Size / scale;
        return true;
    }

    private static Bounds CurrentView => Camera.Main?.View ?? DefaultView;

    private static Bounds DefaultView
    {
        get
        {
            var half = new Vector2(ViewHeight * Screen.Aspect, ViewHeight) / 2;
            return new Bounds(-half, half);
        }
    }
}
