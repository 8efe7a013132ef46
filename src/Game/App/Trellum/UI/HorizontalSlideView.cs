using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;

namespace Trellum.UI;

/// <summary>Shows pages side by side that snap into place when released, with a row of dots for the current page.</summary>
public class HorizontalSlideView : Component, IPointerDown, IPointerUp, IDragEnd
{
    private const float EndPosition = 0.998f;
    private const int FramesUntilLaidOut = 3;

    [Setup] private float timeToScroll = 0.1f;
    [Setup] private SceneObject? slideCircleParent;
    [Setup] private SlideViewScrollCircle? slideCircleTemplate;
    [Setup] private SceneObject? contentParent;
    [Setup] private int numItems = -1;
    [Setup] private float scrollVelocityThreshold = 150;
    [Setup] private bool hasIndividualSlides;
    [Setup] private ScrollView? scrollRect;

    private readonly List<SlideViewScrollCircle> scrollCircles = [];
    private readonly List<SceneObject> addedSlides = [];
    private readonly List<SlideViewScrollCircle> addedScrollCircles = [];
    private Routine? slideCoroutine;
    private Routine? hardSlideCoroutine;
    private Press? lastRelease;
    private bool alreadyShowedLastSlide;
    private int visibleItem; // CurrentItem may already be the target of an animation

    /// <summary>Raised with the index of a page that becomes the current one while scrolling.</summary>
    public static event Action<int>? onCharacterScrollCurrentItemEvent;

    /// <summary>Raised with the index of a page that stops being the current one while scrolling.</summary>
    public static event Action<int>? onCharacterScrollPreviousItemEvent;

    public int CurrentItem { get; private set; }

    /// <summary>The parent of all pages.</summary>
    public SceneObject ContentParent => contentParent ??= ScrollRect.Content;

    private ScrollView ScrollRect => scrollRect ??= this.GetRequired<ScrollView>();

    private float Position
    {
        get => ScrollRect.NormalizedPosition.X;
        set => ScrollRect.NormalizedPosition = ScrollRect.NormalizedPosition with { X = value };
    }

    private int LastItem => Math.Max(0, numItems - 1);

    /// <summary>The scroll position that shows the current page.</summary>
    private float CurrentPosition => LastItem == 0 ? 0 : (float)CurrentItem / LastItem;

    private int VisibleItem => Math.Clamp((int)(Position * numItems), 0, LastItem);

    protected override void OnCreated()
    {
        if (numItems < 0) numItems = ContentParent.Children.Count;
        scrollCircles.Clear(); // pages may have been added before the view was first shown
        if (slideCircleParent is not null) scrollCircles.AddRange(slideCircleParent.AllBelow<SlideViewScrollCircle>());
        foreach (var circle in scrollCircles) circle.Deselect();
        AddMissingCircles();
        GetCircle(0)?.Select();
        ScrollRect.Changed += OnScrollViewUpdated;
        ScrollRect.Rolled += TurnPage;
    }

    protected override void OnEnabled()
    {
        alreadyShowedLastSlide = false;
        GetCircle(CurrentItem)?.Deselect();
        GetCircle(0)?.Select();
        CurrentItem = visibleItem = 0;
        Position = 0;
        SwitchLastSlide();
    }

    protected override void OnDestroyed()
    {
        if (scrollRect is null) return;
        scrollRect.Changed -= OnScrollViewUpdated;
        scrollRect.Rolled -= TurnPage;
    }

    [Operation]
    public void GoToNextSlide() => SlideTo(CurrentItem + 1);

    public void GoToSlide(int item) => SlideTo(item);

    /// <param name="hard">Whether to jump there without animation, once new pages have been laid out.</param>
    [Operation]
    public void GoToLastSlide(bool hard = false)
    {
        if (!hard)
        {
            SlideTo(LastItem);
            return;
        }
        SetCurrentItem(LastItem);
        StopRoutine(hardSlideCoroutine);
        hardSlideCoroutine = StartRoutine(HardSlide(CurrentPosition));
    }

    public void AddSlide(SceneObject page)
    {
        if (numItems < 0) numItems = ContentParent.Children.Count(child => child != page);
        page.SetParent(ContentParent);
        addedSlides.Add(page);
        if (AddCircle() is { } circle) addedScrollCircles.Add(circle);
        if (numItems == CurrentItem) GetCircle(CurrentItem)?.Select(); // the first page of an empty view
        numItems++;
        slideCircleParent?.Active = numItems > 1; // hides the dots if there is only one page
    }

    /// <summary>Destroys all pages that were added during play.</summary>
    [Operation]
    public void RemoveAllAddedSlides()
    {
        foreach (var page in addedSlides) page.Destroy();
        numItems -= addedSlides.Count;
        foreach (var circle in addedScrollCircles)
        {
            scrollCircles.Remove(circle);
            circle.Object.Destroy();
        }
        addedSlides.Clear();
        addedScrollCircles.Clear();
    }

    /// <summary>Sets the number of pages. Has to be called after pages were added or removed by other code.</summary>
    public void UpdateNumItems(int count, bool shouldAddCircles)
    {
        numItems = count;
        CurrentItem = visibleItem = VisibleItem;
        if (shouldAddCircles) AddMissingCircles();
    }

    /// <summary>Removes the dot of the current page after that page was removed.</summary>
    public void RemoveLastScrollCircle()
    {
        if (GetCircle(CurrentItem) is not { } circle) return;
        scrollCircles.Remove(circle);
        circle.Object.Destroy();
        numItems--;
    }

    public void StopSlideCoroutine()
    {
        StopRoutine(slideCoroutine);
        slideCoroutine = null;
    }

    /// <summary>Stops scrolling, even if a finger is still down.</summary>
    [Operation]
    public void StopScrolling() => ScrollRect.Release();

    public virtual void OnPointerDown(Press press) => StopSlideCoroutine();

    public virtual void OnPointerUp(Press press) => Release(press);

    public virtual void OnDragEnd(Press press) => Release(press);

    private void Release(Press press)
    {
        // For a drag that began on the view itself, both events are raised.
        if (press == lastRelease) return;
        lastRelease = press;
        // A fast swipe goes to the next page, even if the finger hasn't moved far enough.
        var speed = ScrollRect.Velocity.X;
        SlideTo(MathF.Abs(speed) > scrollVelocityThreshold ? CurrentItem - MathF.Sign(speed) : CurrentItem);
    }

    /// <summary>Turns one page for each movement of the wheel, whatever its speed.</summary>
    private void TurnPage(float notches)
    {
        if (slideCoroutine is { IsDone: false }) ScrollRect.Stop();
        else SlideTo(CurrentItem - MathF.Sign(notches));
    }

    private void SlideTo(int item)
    {
        var previous = CurrentItem;
        SetCurrentItem(item);
        if (slideCoroutine is { IsDone: false }) GetSlide(previous)?.ShowSlide();
        StopSlideCoroutine();
        slideCoroutine = StartRoutine(MoveTo(CurrentPosition));
    }

    private void SetCurrentItem(int item)
    {
        var previous = CurrentItem;
        CurrentItem = Math.Clamp(item, 0, LastItem);
        if (previous == CurrentItem) return;
        GetCircle(previous)?.Deselect();
        GetCircle(CurrentItem)?.Select();
    }

    private void OnScrollViewUpdated(Vector2 position)
    {
        SwitchLastSlide();
        var previous = visibleItem;
        CurrentItem = visibleItem = VisibleItem;
        if (previous == CurrentItem) return;
        if (GetCircle(previous) is { } previousCircle)
        {
            previousCircle.Deselect();
            onCharacterScrollPreviousItemEvent.Raise(previous);
            GetSlide(previous)?.DismissSlide();
        }
        if (GetCircle(CurrentItem) is { } currentCircle)
        {
            currentCircle.Select();
            onCharacterScrollCurrentItemEvent.Raise(CurrentItem);
            GetSlide(CurrentItem)?.ShowSlide();
        }
    }

    private IEnumerator<Wait> MoveTo(float target)
    {
        var speed = MathF.Abs(Position - target) / timeToScroll;
        while (Position != target)
        {
            Position = Moves.Towards(Position, target, speed * Time.Delta);
            yield return Wait.Frame;
        }
        Position = target;
        GetSlide(CurrentItem)?.ShowSlide();
    }

    private IEnumerator<Wait> HardSlide(float target)
    {
        for (var i = 0; i < FramesUntilLaidOut; i++) yield return Wait.Frame;
        Position = target;
        GetSlide(CurrentItem)?.ShowSlide();
    }

    /// <summary>Enables scrolling within the last page only once that page is completely visible.</summary>
    private void SwitchLastSlide()
    {
        if (!hasIndividualSlides || GetPage(LastItem)?.FindBelow<ScrollView>(inactiveToo: true) is not { } inner) return;
        inner.Enabled = Position >= EndPosition;
        if (!inner.Enabled || alreadyShowedLastSlide) return;
        alreadyShowedLastSlide = true;
        GetSlide(LastItem)?.ShowSlide();
    }

    private SceneObject? GetPage(int item) => item < ContentParent.Children.Count ? ContentParent.Children[item] : null;

    private Slide? GetSlide(int item) => GetPage(item)?.Get<Slide>();

    private SlideViewScrollCircle? GetCircle(int item) => item < scrollCircles.Count ? scrollCircles[item] : null;

    private void AddMissingCircles()
    {
        while (scrollCircles.Count < numItems && AddCircle() is not null) { }
    }

    private SlideViewScrollCircle? AddCircle()
    {
        if (slideCircleTemplate?.Object.Copy(slideCircleParent).Get<SlideViewScrollCircle>() is not { } circle) return null;
        circle.Object.Active = true;
        circle.Deselect();
        scrollCircles.Add(circle);
        return circle;
    }
}
