using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Interface;

/// <summary>
/// A sheet that holds interface nodes, 1080 units high. It stands before the camera, or in the world where its object is.
/// One with a least width is higher on narrow screens, and all on it smaller, so that nothing is cut off.
/// Disabled, it is neither drawn nor pressed, but its objects go on.
/// </summary>
public sealed class Canvas : SortingGroup, INaturalSize
{
    /// <summary>Units from the lower to the upper edge of the view.</summary>
    public const float Height = 1080;

    private const float ViewHeight = 10; // in the world, where no camera says otherwise

    private static readonly List<Canvas> all = [];

    [Setup] private bool inWorld;
    [Setup] private float leastWidth;

    private Bounds? view; // what the camera showed when the canvas was put before it

    /// <summary>Stays where its object is while the camera moves.</summary>
    public bool InWorld { get => inWorld; set => inWorld = value; }

    protected internal override bool IsInTreeOrder => true;

    protected internal override bool HidesAllWhenDisabled => true;

    /// <summary>Letters on a fridge are part of the world; a banner before everything else isn't, wherever it stands.</summary>
    protected internal override bool IsInterface => view is not null || Layer == SortingLayers.Front;

    /// <summary>One that names no layer lies before everything else.</summary>
    internal override string UsualLayer => SortingLayers.Names[^1];

    /// <summary>Keeps the canvases before the camera; runs before the pointer is read and before drawing.</summary>
    internal static void FollowCamera()
    {
        var now = CurrentView;
        foreach (var canvas in all)
            if (canvas.view is { } seen && seen != now) Frame.Of(canvas.Object).StandAnew();
    }

    protected override void OnCreated() => all.Add(this);

    protected override void OnDestroyed() => all.Remove(this);

    Vector2 INaturalSize.FindSize(Vector2 given) => new(Height * Screen.Aspect, Height);

    /// <summary>Puts it where it belongs, and answers whether it is before the camera. One on another canvas is a node like any other.</summary>
    internal bool TryStandBeforeCamera(out Vector2 size)
    {
        (view, size) = (null, default);
        if (Object.Parent?.FindAbove<Canvas>() is not null) return false;
        if (inWorld)
        {
            if (Object.LocalScale == Vector3.One) Object.LocalScale = new Vector3(ViewHeight / Height);
            return false;
        }
        // What is still being built is on another thread, and no camera shows it yet.
        var seen = Object.Scene is null ? UsualView : CurrentView;
        var scale = seen.Size.Y / Height;
        if (seen.Size.X < leastWidth * scale) scale = seen.Size.X / leastWidth;
        var z = Object.LocalPosition.Z + (Object.Parent?.Position.Z ?? 0);
        Object.StayAt(Matrix3x2.CreateScale(scale) * Matrix3x2.CreateTranslation(seen.Center), z);
        (view, size) = (seen, seen.Size / scale);
        return true;
    }

    private static Bounds CurrentView => Camera.Main?.View ?? UsualView;

    private static Bounds UsualView
    {
        get
        {
            var half = new Vector2(ViewHeight * Screen.Aspect, ViewHeight) / 2;
            return new Bounds(-half, half);
        }
    }
}
