using Analytics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Storing;

namespace Game.Guided;

/// <summary>Marks a button with a dot, and optionally an arrow, to show that there is something new.</summary>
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
        button ??= Get<Button>(); // OnCreated may not have been called yet
        if (button is null) return;
        button.OnClick -= LogAnalyticsEvent;
        button.OnClick += LogAnalyticsEvent;
    }

    [Operation]
    public void DisableArrow() => arrow?.Active = false;

    /// <summary>Logs the first press, which shows whether the mark was noticed.</summary>
    private void LogAnalyticsEvent()
    {
        button!.OnClick -= LogAnalyticsEvent;
        if (!TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.PicnicExit)) analyticsEvent?.LogEvent();
    }
}
