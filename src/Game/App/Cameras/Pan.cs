using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Objects;
using Game.App.Touch;

namespace Game.App.Cameras;

/// <summary>
/// Moves the camera with a finger that drags nothing, lets it slow down afterwards, and keeps it within the scene's bounds.
/// </summary>
[FrameOrder(FrameOrderAttribute.Drag)]
public sealed class Pan : Component
{
    private const float VELOCITY_THRESHOLD = 0.01f;

    [Setup] private InputHandler inputHandler = null!;
    [Setup] private bool inverted;
    [Setup] private List<Drawable> targetBounds = [];
    [Setup] private bool enableKineticScrolling = true;
    [Setup] private float panSpeed = 1;
    [Setup] private float decelerationRate = 3;

    private Camera? camera;
    private Drawable? previousBounds;
    private Vector3 minCameraBounds;
    private Vector3 maxCameraBounds;
    private Vector2 previousTouchPosition;
    private Vector2 measuredScreen;
    private Routine? kineticScrollingCoroutine;
    private bool isTouchingSurface;
    private bool hasInitialized;

    /// <summary>Raised when the current area or the size of the view has changed.</summary>
    public static event Action? OnBoundsUpdatedEvent;

    public event Action? onPanStartEvent;

    /// <summary>Components that block panning. The world can still be touched.</summary>
    public static HoldCounter Holds { get; } = new();

    public enum Direction { Up, Down, Left, Right }

    [Setup] public bool enableXAxis { get; set; } = true;

    [Setup] public bool enableYAxis { get; set; }

    /// <summary>The bounds of all areas together.</summary>
    public Vector2 MinBounds { get; private set; } = new(float.PositiveInfinity);
    public Vector2 MaxBounds { get; private set; } = new(float.NegativeInfinity);

    /// <summary>The bounds of the current area.</summary>
    public Vector2 MinBoundsCurrent { get; private set; }
    public Vector2 MaxBoundsCurrent { get; private set; }

    public Vector2 MinCameraBounds => minCameraBounds.Flat();
    public Vector2 MaxCameraBounds => maxCameraBounds.Flat();

    /// <summary>The size of the view in world units.</summary>
    public Size OrthographicSize { get; private set; }

    /// <summary>The camera's movement in the last frame of a pan. The camera continues at this speed when the finger is lifted.</summary>
    public Vector3 Delta { get; private set; }

    public bool IsPanning { get; private set; }

    public Drawable? CurrentBounds { get; private set; }

    protected override void OnCreated()
    {
        hasInitialized = false;
        Initialize();
    }

    /// <summary>Ends the pan, since the finger may be lifted before this component is enabled again.</summary>
    protected override void OnDisabled() => IsPanning = isTouchingSurface = false;

    protected override void OnFrame()
    {
        if (measuredScreen != Screen.Size) UpdateBounds(CurrentBounds);
        if (Pointer.WentDown) StopRoutine(kineticScrollingCoroutine); // nothing may move away from under the finger
        if (!inputHandler.CanPan || Holds.Any)
        {
            if (isTouchingSurface && enableKineticScrolling && kineticScrollingCoroutine is not { IsDone: false })
                kineticScrollingCoroutine = StartRoutine(ScrollKinetically());
            IsPanning = isTouchingSurface = false;
            return;
        }
        var touch = inputHandler.CurrentTouchScreenPosition;
        if (!isTouchingSurface) StartPan(touch);
        Delta = ToCameraMovement(touch - previousTouchPosition);
        MoveCameraBy(Delta.Flat());
        previousTouchPosition = touch;
    }

    /// <summary>Measures all areas, once. Components that need the bounds before this one is created may call it.</summary>
    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        camera = Get<Camera>();
        var all = Bounds.Empty;
        foreach (var target in targetBounds)
            if (!target.IsDestroyed) all = all.With(target.Bounds);
        MinBounds = all.Min;
        MaxBounds = all.Max;
        UpdateBounds();
    }

    /// <summary>Makes the first area that contains the camera the current one.</summary>
    public void UpdateBounds()
    {
        var position = Object.Position.Flat();
        foreach (var target in targetBounds)
        {
            if (target.IsDestroyed || !target.Bounds.Contains(position)) continue;
            UpdateBounds(target);
            return;
        }
    }

    public void UpdateBounds(Drawable? target)
    {
        if (target is not { IsDestroyed: false } || camera is null) return;
        if (target != CurrentBounds)
        {
            previousBounds = CurrentBounds;
            CurrentBounds = target;
        }
        MinBoundsCurrent = target.Bounds.Min;
        MaxBoundsCurrent = target.Bounds.Max;
        measuredScreen = Screen.Size;
        OrthographicSize = new Size(2 * camera.Size * Screen.Aspect, 2 * camera.Size);
        var half = new Vector2(OrthographicSize.width, OrthographicSize.height) / 2;
        minCameraBounds = new Vector3(MinBoundsCurrent + half, Object.Position.Z);
        maxCameraBounds = new Vector3(MaxBoundsCurrent - half, Object.Position.Z);
        ClampCameraPosition();
        OnBoundsUpdatedEvent.Raise();
    }

    public void ClampCameraPosition()
    {
        if (CurrentBounds is null) return;
        var position = Object.Position;
        Object.Position = new Vector3(
            Clamp(position.X, minCameraBounds.X, maxCameraBounds.X), Clamp(position.Y, minCameraBounds.Y, maxCameraBounds.Y),
            Clamp(position.Z, minCameraBounds.Z, maxCameraBounds.Z));
    }

    public void MoveCameraBy(Vector2 delta)
    {
        Object.Position += new Vector3(delta, 0);
        ClampCameraPosition();
    }

    public void PanCamera(Direction direction, float speedMultiplier) => MoveCameraBy(panSpeed * speedMultiplier * direction switch
    {
        Direction.Up => Vector2.UnitY,
        Direction.Down => -Vector2.UnitY,
        Direction.Left => -Vector2.UnitX,
        _ => Vector2.UnitX,
    });

    public void AddBounds(Drawable target) => targetBounds.Add(target);

    public void RemoveBounds(Drawable target) => targetBounds.Remove(target);

    public void ResetToPreviousBounds() => UpdateBounds(previousBounds);

    private void StartPan(Vector2 touch)
    {
        previousTouchPosition = touch;
        isTouchingSurface = true;
        StopRoutine(kineticScrollingCoroutine);
        onPanStartEvent.Raise();
        IsPanning = true;
    }

    /// <summary>Converts a movement of the finger to one of the camera. Both are opposite, so that the scene follows the finger.</summary>
    private Vector3 ToCameraMovement(Vector2 pixels)
    {
        var units = pixels / Screen.Size * new Vector2(OrthographicSize.width, OrthographicSize.height) * (inverted ? 1 : -1);
        return new Vector3(enableXAxis ? units.X : 0, enableYAxis ? units.Y : 0, 0);
    }

    private IEnumerator<Wait> ScrollKinetically()
    {
        while (Delta.LengthSquared() > VELOCITY_THRESHOLD && !Holds.Any)
        {
            Delta -= Delta * Math.Clamp(decelerationRate * Time.Delta, 0, 1);
            MoveCameraBy(Delta.Flat());
            yield return Wait.Frame;
        }
    }

    /// <summary>Clamps a value to a range, or returns the centre if the area is smaller than the view.</summary>
    private static float Clamp(float value, float low, float high) => low > high ? (low + high) / 2 : Math.Clamp(value, low, high);
}
