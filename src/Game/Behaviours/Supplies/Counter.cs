using System.Globalization;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Services;
using Game.WorldModel;

namespace Game.Behaviours.Supplies;

/// <summary>Counts down and shows the remaining time. At the end it runs interactions and starts again.</summary>
public class Counter : Component
{
    private const long NothingShown = -1;

    [Setup] private CounterType counterType;
    [Setup] private int days;
    [Setup] private int hours;
    [Setup] private int minutes = 5;
    [Setup] private int seconds = 30;
    [Setup] private bool startOnAwake;
    [Setup] private InteractionList OnTimerExpiry = new();
    [Setup] private Label? counterText;
    [Setup] private Drawable? parent;

    private Canvas? canvas;
    private Draggable? draggableInstance;
    private DateTime endTime;
    private long shownSeconds = NothingShown;

    /// <summary>Whether to count a span of game time, or the real time up to a certain moment, even while the game is closed.</summary>
    public enum CounterType { FixedTimeSpan, FixedEndTime }

    public bool isActive { get; protected set; }

    public TimeSpan RemainingTimeSpan { get; private set; }

    public TimeSpan TotalTimeSpan => new(days, hours, minutes, seconds);

    public TimeSpan ElapsedTime => TotalTimeSpan - RemainingTimeSpan;

    private static DateTime Now => ExternalServices.Clock.GetUtcNow().UtcDateTime;

    protected override void OnCreated()
    {
        canvas = Get<Canvas>();
        draggableInstance = FindAbove<Draggable>();
        if (counterType == CounterType.FixedTimeSpan) RemainingTimeSpan = TotalTimeSpan;
        SetActive(startOnAwake);
    }

    protected override void OnEnabled()
    {
        Host.Resumed += SubtractPausedTime;
        if (draggableInstance is not null)
        {
            draggableInstance.OnPickedUpEvent += StayAboveParent;
            draggableInstance.OnDroppedEvent += StayAboveParent;
        }
        SubtractPausedTime();
    }

    protected override void OnDisabled()
    {
        Host.Resumed -= SubtractPausedTime;
        if (draggableInstance is null) return;
        draggableInstance.OnPickedUpEvent -= StayAboveParent;
        draggableInstance.OnDroppedEvent -= StayAboveParent;
    }

    protected override void OnFrame()
    {
        if (!isActive) return;
        Subtract(TimeSpan.FromSeconds(Time.Delta));
        // The game isn't paused while a laptop sleeps, so this time hasn't been subtracted yet.
        if (counterType == CounterType.FixedEndTime && endTime - Now < RemainingTimeSpan) SetEndTime(endTime);
        Count();
    }

    /// <summary>Continues or stops the countdown. The remaining time doesn't change.</summary>
    [Operation]
    public void SetActive(bool status)
    {
        counterText?.Text = "";
        shownSeconds = NothingShown;
        isActive = status;
    }

    [Operation]
    public void RestartCounter() => isActive = true;

    /// <param name="moment">In UTC.</param>
    public void SetEndTime(DateTime moment)
    {
        endTime = moment;
        RemainingTimeSpan = endTime - Now;
    }

    public void Subtract(TimeSpan time) => RemainingTimeSpan -= time;

    /// <summary>Handles one frame of the countdown. The time that has passed has already been subtracted.</summary>
    protected virtual void Count()
    {
        ShowRemaining();
        if (RemainingTimeSpan < TimeSpan.Zero) Expire();
    }

    protected void Expire()
    {
        OnTimerExpiry.InvokeAll();
        SetEndTime(Now + TotalTimeSpan);
    }

    /// <summary>Shows the remaining time, and updates the text only once a second.</summary>
    protected void ShowRemaining()
    {
        var left = RemainingTimeSpan > TimeSpan.Zero ? RemainingTimeSpan : TimeSpan.Zero;
        if (counterText is null || (long)left.TotalSeconds == shownSeconds) return;
        shownSeconds = (long)left.TotalSeconds;
        if (Describe(left) is { } text) counterText.Text = text;
    }

    /// <summary>Returns the text for the remaining time, or null to keep the previous text.</summary>
    protected virtual string? Describe(TimeSpan left)
    {
        var clock = string.Create(CultureInfo.InvariantCulture, $"{left.Hours}:{left.Minutes}:{left.Seconds}");
        return left.Days > 0 ? $"{left.Days}d {clock}" : clock;
    }

    /// <summary>Subtracts the time during which the game was paused. A clock that was set back meanwhile adds no time.</summary>
    private void SubtractPausedTime()
    {
        if (counterType != CounterType.FixedEndTime) return;
        var left = RemainingTimeSpan;
        SetEndTime(endTime);
        if (isActive && RemainingTimeSpan > left) SetEndTime(endTime - (RemainingTimeSpan - left));
    }

    private void StayAboveParent()
    {
        if (canvas is not null && parent.Alive() is { } drawable)
        {
            canvas.Layer = drawable.Layer;
            canvas.Order = drawable.Order + 1;
        }
    }
}
