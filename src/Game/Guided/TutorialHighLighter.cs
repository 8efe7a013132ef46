using Analytics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Storing;

namespace Game.Guided;

/// <summary>Draws attention to a button: a dot, and perhaps an arrow, say that something new waits behind it.</summary>
public sealed class TutorialHighLighter : Component
{
    [Setup] private SceneObject notificationDot = null!;
    [Setup] private SceneObject? arrow;
    [Setup] private CustomAnalyticsEvent? analyticsEvent;

    private Button? button;

    public void SetNotificationDotActive(bool active)
    {
        notificationDot.Active = active;
        arrow?.Active = active;
        button ??= Get<Button>(); // it may be told before it wakes
        if (button is null) return;
        button.OnClick -= LogAnalyticsEvent;
        button.OnClick += LogAnalyticsEvent;
    }

    [Operation]
    public void DisableArrow() => arrow?.Active = false;

    /// <summary>The makers would like to know whether the hint was of use; the first press tells.</summary>
    private void LogAnalyticsEvent()
    {
        button!.OnClick -= LogAnalyticsEvent;
        if (!TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.PicnicExit)) analyticsEvent?.LogEvent();
    }
}
