using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Cameras;
using Game.App.Touch;

namespace Game.Map;

/// <summary>Scrolls the map page by page: it follows the finger, and snaps to a page when the finger is lifted.</summary>
public sealed class HandleScrollableMap : Component
{
    private static string lastAnchorName = "";

    [Setup] private List<PointerRelay> additionalButtons = [];
    [Setup] private SceneObject? arrowLeft;
    [Setup] private SceneObject? arrowRight;
    [Setup] private SceneObject? arrowTop;
    [Setup] private SceneObject? arrowBottom;
    [Setup] private ScrollMapAnchor currentScrollMapAnchor = null!;
    [Setup] private SceneObject anchorsParent = null!;
    [Setup] private Pan pan = null!;
    [Setup] private InputHandler inputHandler = null!;
    [Setup] private float scrollDistanceThreshold = 150; // pixels
    [Setup] private float velocityThreshold = 0.5f; // world units per frame
    [Setup] private float timeToScroll = 0.1f;
    [Setup] private List<SceneObject> ignoreScrollOn = [];

    private List<ScrollMapAnchor>? anchors;
    private Button? currentButton;
    private Routine? snapping;
    private Vector3 resetCameraPosition;
    private Vector2 dragStartPosition;
    private bool isDragging;

    private List<ScrollMapAnchor> Anchors => anchors ??= anchorsParent.AllBelow<ScrollMapAnchor>();

    /// <summary>Whether a screen lies over the map.</summary>
    private bool IsCovered => ignoreScrollOn.Exists(static cover => cover is { IsDestroyed: false, IsActive: true });

    protected override void OnStarted()
    {
        foreach (var relay in additionalButtons) relay.Down += press => OnTapDown(relay.Get<Button>());
        inputHandler.Enabled = true;
        // If the camera was moved to the place that the player has just left, that place's page stays. Otherwise the last page opens.
        if (pan.Get<MoveCameraToSceneDoor>() is not { HasMoved: true }) GoToLastAnchor();
        GoToAnchor(Anchors.MinBy(DistanceFromCamera), isAnimated: false);
        Pan.OnBoundsUpdatedEvent += RealignPage;
    }

    protected override void OnEnabled()
    {
        inputHandler.EnableInputs = true;
        resetCameraPosition = pan.Object.Position;
        ManageArrows();
        MapButton.OnTapDownEvent += OnTapDown;
        InputHandler.OnDragStartEvent += OnDragStart;
        InputHandler.OnDragEndEvent += OnDragEnd;
        InputHandler.OnPointerUpEvent += OnPointerUp;
        InputHandler.OnPointerUpSuperEvent += OnDragInterrupted;
        FixButtonState();
    }

    protected override void OnDisabled()
    {
        inputHandler.EnableInputs = false;
        MapButton.OnTapDownEvent -= OnTapDown;
        InputHandler.OnDragStartEvent -= OnDragStart;
        InputHandler.OnDragEndEvent -= OnDragEnd;
        InputHandler.OnPointerUpEvent -= OnPointerUp;
        InputHandler.OnPointerUpSuperEvent -= OnDragInterrupted;
        if (Camera.Main is null) return;
        pan.Object.Position = resetCameraPosition;
        DisableArrows();
        if (Anchors is not [var first, ..]) return;
        currentScrollMapAnchor = first;
        FixButtonState();
    }

    protected override void OnDestroyed() => Pan.OnBoundsUpdatedEvent -= RealignPage;

    [Operation]
    public void GoLeft() => GoToNeighbour(currentScrollMapAnchor.left);

    [Operation]
    public void GoRight() => GoToNeighbour(currentScrollMapAnchor.right);

    [Operation]
    public void GoUp() => GoToNeighbour(currentScrollMapAnchor.up);

    [Operation]
    public void GoDown() => GoToNeighbour(currentScrollMapAnchor.down);

    /// <summary>Whether the page of a place is open, and no screen lies over the map.</summary>
    public bool IsShowing(Component place) => !IsCovered && place.FindAbove<ScrollMapAnchor>() == currentScrollMapAnchor;

    /// <summary>Opens the page that was open last.</summary>
    public void GoToLastAnchor()
    {
        if (Anchors.FindLast(static anchor => anchor.Name == lastAnchorName) is { } last) GoToAnchor(last, isAnimated: false);
    }

    /// <param name="target">The page to open; null for the current one.</param>
    /// <param name="isAnimated">Whether to scroll there instead of jumping.</param>
    public void GoToAnchor(ScrollMapAnchor? target, bool isAnimated)
    {
        target ??= currentScrollMapAnchor;
        StopRoutine(snapping);
        if (isAnimated) snapping = StartRoutine(SnapTo(GetCameraX(target)));
        else MoveCameraTo(GetCameraX(target));
        currentScrollMapAnchor = target;
        lastAnchorName = target.Name;
        ManageArrows();
        FixButtonState();
    }

    private void GoToNeighbour(ScrollMapAnchor? neighbour)
    {
        if (neighbour is not null) GoToAnchor(neighbour, isAnimated: true);
    }

    private void OnTapDown(MapButton mapButton) => OnTapDown(mapButton.UIButton);

    private void OnTapDown(Button? pressed)
    {
        currentButton = pressed;
        isDragging = false;
    }

    /// <summary>
    /// Opens the page of a button that was pressed on a neighbouring page.
    /// Wide windows show parts of such pages, but their buttons are disabled.
    /// </summary>
    private void OnPointerUp(Hit hit)
    {
        if (isDragging || IsCovered) return;
        var page = currentButton.Alive()?.FindAbove<ScrollMapAnchor>();
        currentButton = null;
        if (page is not null && page != currentScrollMapAnchor) GoToAnchor(page, isAnimated: true);
    }

    private void OnDragStart(Hit hit, ref bool hasPickedUpObject)
    {
        if (IsCovered) return;
        dragStartPosition = inputHandler.CurrentTouchScreenPosition;
        isDragging = true;
        DisableButtons();
    }

    private void OnDragEnd(Hit hit)
    {
        if (!isDragging) return;
        ScrollMap(dragStartPosition, inputHandler.CurrentTouchScreenPosition);
        EndDrag();
    }

    /// <summary>
    /// Handles a drag during which input was disabled, for example because a place is loaded. Restores the map in case loading fails.
    /// </summary>
    private void OnDragInterrupted(Hit hit)
    {
        if (!isDragging) return;
        MoveCameraTo(GetCameraX(currentScrollMapAnchor));
        EndDrag();
    }

    private void EndDrag()
    {
        EnableButtons();
        currentButton = null;
        isDragging = false;
        FixButtonState();
    }

    /// <summary>Prevents the button under the finger from being pressed at the end of the drag.</summary>
    private void DisableButtons()
    {
        currentButton.Alive()?.Enabled = false;
        Selection.Clear();
    }

    private void EnableButtons() => currentButton.Alive()?.Enabled = true;

    /// <summary>Chooses the page after a drag. A fast swipe always turns the page; a slow drag has to be long enough.</summary>
    private void ScrollMap(Vector2 start, Vector2 end)
    {
        if (MathF.Abs(pan.Delta.X) >= velocityThreshold) TurnPage(isToLeft: pan.Delta.X < 0);
        else if (Vector2.Distance(start, end) < scrollDistanceThreshold) GoToAnchor(currentScrollMapAnchor, isAnimated: true);
        else if (start.X != end.X) TurnPage(isToLeft: start.X < end.X);
    }

    /// <summary>Scrolls to the next page on one side, or back to the current page if there is none.</summary>
    private void TurnPage(bool isToLeft) =>
        GoToAnchor(isToLeft ? currentScrollMapAnchor.left : currentScrollMapAnchor.right, isAnimated: true);

    private IEnumerator<Wait> SnapTo(float x)
    {
        InputHandler.CameraMotions.Add(this);
        try
        {
            var speed = MathF.Abs(pan.Object.Position.X - x) / timeToScroll;
            while (pan.Object.Position.X != x)
            {
                MoveCameraTo(Moves.Towards(pan.Object.Position.X, x, speed * Time.Delta));
                yield return Wait.Frame;
            }
        }
        finally { InputHandler.CameraMotions.Remove(this); }
    }

    private void MoveCameraTo(float x) => pan.Object.Position = pan.Object.Position with { X = x };

    /// <summary>
    /// Returns the camera's position for a page. Even in a window wider than a page, nothing beyond the map's edges is shown.
    /// </summary>
    private float GetCameraX(ScrollMapAnchor anchor)
    {
        var low = pan.MinCameraBounds.X;
        var high = pan.MaxCameraBounds.X;
        return low < high ? Math.Clamp(anchor.Object.Position.X, low, high) : anchor.Object.Position.X;
    }

    /// <summary>Keeps the current page in view when the window is resized.</summary>
    private void RealignPage()
    {
        if (IsActiveAndEnabled && !isDragging) GoToAnchor(currentScrollMapAnchor, isAnimated: false);
    }

    private float DistanceFromCamera(ScrollMapAnchor anchor) => MathF.Abs(anchor.Object.Position.X - pan.Object.Position.X);

    private void ManageArrows()
    {
        arrowLeft?.Active = currentScrollMapAnchor.left is not null;
        arrowRight?.Active = currentScrollMapAnchor.right is not null;
    }

    private void DisableArrows()
    {
        foreach (var arrow in (ReadOnlySpan<SceneObject?>)[arrowLeft, arrowRight, arrowTop, arrowBottom])
            arrow?.Active = false;
    }

    /// <summary>Enables only the buttons of the current page.</summary>
    private void FixButtonState()
    {
        foreach (var anchor in Anchors) anchor.SetButtonsActive(anchor == currentScrollMapAnchor);
    }
}
