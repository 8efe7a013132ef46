using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Cameras;
using Game.App.Touch;

namespace Game.Map;

/// <summary>Turns the map page by page: the finger moves it freely, and when it lifts, the nearest fitting page slides into place.</summary>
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
    [Setup] private float scrollDistanceThreshold = 150;
    [Setup] private float velocityThreshold = 0.5f;
    [Setup] private float timeToScroll = 0.1f;
    [Setup] private List<SceneObject> ignoreScrollOn = [];

    private List<ScrollMapAnchor>? anchors;
    private Button? currentButton;
    private Routine? snapping;
    private Vector3 resetCameraPosition;
    private Vector2 dragStartPosition;
    private bool isDragging;

    private List<ScrollMapAnchor> Anchors => anchors ??= anchorsParent.AllBelow<ScrollMapAnchor>();

    /// <summary>Something lies over the map and has the player's attention.</summary>
    private bool IsCovered => ignoreScrollOn.Exists(static cover => cover is { IsGone: false, IsActive: true });

    protected override void OnStarted()
    {
        foreach (var relay in additionalButtons) relay.Down += press => OnTapDown(relay.Get<Button>());
        inputHandler.Enabled = true;
        // Whoever comes home stands at a door, which may be on any page. Everybody else goes on where they were.
        if (pan.Get<MoveCameraToSceneDoor>() is not { HasMoved: true }) GoToLastAnchor();
        GoToAnchor(Anchors.MinBy(DistanceFromCamera), scroll: false);
        Pan.OnBoundsUpdatedEvent += StayOnPage;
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
        InputHandler.OnPointerUpSuperEvent += OnDragLost;
        FixButtonState();
    }

    protected override void OnDisabled()
    {
        inputHandler.EnableInputs = false;
        MapButton.OnTapDownEvent -= OnTapDown;
        InputHandler.OnDragStartEvent -= OnDragStart;
        InputHandler.OnDragEndEvent -= OnDragEnd;
        InputHandler.OnPointerUpEvent -= OnPointerUp;
        InputHandler.OnPointerUpSuperEvent -= OnDragLost;
        if (Camera.Main is null) return;
        pan.Object.Position = resetCameraPosition;
        DisableArrows();
        if (Anchors is not [var first, ..]) return;
        currentScrollMapAnchor = first;
        FixButtonState();
    }

    protected override void OnDestroyed() => Pan.OnBoundsUpdatedEvent -= StayOnPage;

    [Operation]
    public void GoLeft() => GoToNeighbour(currentScrollMapAnchor.left);

    [Operation]
    public void GoRight() => GoToNeighbour(currentScrollMapAnchor.right);

    [Operation]
    public void GoUp() => GoToNeighbour(currentScrollMapAnchor.up);

    [Operation]
    public void GoDown() => GoToNeighbour(currentScrollMapAnchor.down);

    /// <summary>Opens the page where the player was last.</summary>
    public void GoToLastAnchor()
    {
        if (Anchors.FindLast(static anchor => anchor.Name == lastAnchorName) is { } last) GoToAnchor(last, scroll: false);
    }

    /// <param name="target">Without one the present page slides back.</param>
    /// <param name="scroll">Slides there instead of jumping.</param>
    public void GoToAnchor(ScrollMapAnchor? target, bool scroll)
    {
        target ??= currentScrollMapAnchor;
        StopRoutine(snapping);
        if (scroll) snapping = StartRoutine(SnapTo(PlaceFor(target)));
        else MoveCameraTo(PlaceFor(target));
        currentScrollMapAnchor = target;
        lastAnchorName = target.Name;
        ManageArrows();
        FixButtonState();
    }

    private void GoToNeighbour(ScrollMapAnchor? neighbour)
    {
        if (neighbour is not null) GoToAnchor(neighbour, scroll: true);
    }

    private void OnTapDown(MapButton place) => OnTapDown(place.UIButton);

    private void OnTapDown(Button? pressed) => (currentButton, isDragging) = (pressed, false);

    /// <summary>In a wide window some places of the next page are in sight. They only open there, so a touch leads to their page.</summary>
    private void OnPointerUp(Hit hit)
    {
        if (isDragging || IsCovered) return;
        var page = currentButton.Alive()?.FindAbove<ScrollMapAnchor>();
        currentButton = null;
        if (page is not null && page != currentScrollMapAnchor) GoToAnchor(page, scroll: true);
    }

    private void OnDragStart(Hit hit, ref bool hasPickedUpObject)
    {
        if (IsCovered) return;
        (dragStartPosition, isDragging) = (inputHandler.CurrentTouchScreenPosition, true);
        DisableButtons();
    }

    private void OnDragEnd(Hit hit)
    {
        if (!isDragging) return;
        ScrollMap(dragStartPosition, inputHandler.CurrentTouchScreenPosition);
        LetGo();
    }

    /// <summary>Input went off in the middle of a drag, as when a place begins to open. Should it come to nothing, the map is whole again.</summary>
    private void OnDragLost(Hit hit)
    {
        if (!isDragging) return;
        MoveCameraTo(PlaceFor(currentScrollMapAnchor));
        LetGo();
    }

    private void LetGo()
    {
        EnableButtons();
        (currentButton, isDragging) = (null, false);
        FixButtonState();
    }

    /// <summary>From now on the finger moves the map, and presses nothing when it is lifted.</summary>
    private void DisableButtons()
    {
        currentButton.Alive()?.Enabled = false;
        Selection.Clear();
    }

    private void EnableButtons() => currentButton.Alive()?.Enabled = true;

    /// <summary>A flick turns the page however short it was; a slow finger has to go some way.</summary>
    private void ScrollMap(Vector2 start, Vector2 end)
    {
        if (MathF.Abs(pan.Delta.X) >= velocityThreshold) GoToAnchor(pan.Delta.X < 0 ? currentScrollMapAnchor.left : currentScrollMapAnchor.right, scroll: true);
        else if (Vector2.Distance(start, end) < scrollDistanceThreshold) GoToAnchor(currentScrollMapAnchor, scroll: true);
        else if (start.X != end.X) GoToAnchor(start.X < end.X ? currentScrollMapAnchor.left : currentScrollMapAnchor.right, scroll: true);
    }

    private IEnumerator<Wait> SnapTo(float x)
    {
        InputHandler.Flights.Add(this);
        try
        {
            var speed = MathF.Abs(pan.Object.Position.X - x) / timeToScroll;
            while (pan.Object.Position.X != x)
            {
                MoveCameraTo(Moves.Towards(pan.Object.Position.X, x, speed * Time.Delta));
                yield return Wait.Frame;
            }
        }
        finally { InputHandler.Flights.Remove(this); }
    }

    private void MoveCameraTo(float x) => pan.Object.Position = pan.Object.Position with { X = x };

    /// <summary>The first and the last page end where the map does, also in a window wider than a page.</summary>
    private float PlaceFor(ScrollMapAnchor anchor)
    {
        var (low, high) = (pan.MinCameraBounds.X, pan.MaxCameraBounds.X);
        return low < high ? Math.Clamp(anchor.Object.Position.X, low, high) : anchor.Object.Position.X;
    }

    /// <summary>The window has another shape, and the page another place in it.</summary>
    private void StayOnPage()
    {
        if (IsActiveAndEnabled && !isDragging) GoToAnchor(currentScrollMapAnchor, scroll: false);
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

    /// <summary>Only what belongs to this page can be pressed.</summary>
    private void FixButtonState()
    {
        foreach (var anchor in Anchors) anchor.SetButtonsActive(anchor == currentScrollMapAnchor);
    }
}
