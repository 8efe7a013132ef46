/*
 * Sends the name set up in content with each click, from the component's creation to its
 * destruction.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App.Services;

namespace Analytics;

/// <summary>Logs an analytics event for every click on the object's button.</summary>
public sealed class ButtonPressEvent : Component
{
    [Setup] private string buttonNameParamValue = "";

    /// <summary>
    /// Attached here rather than in OnEnabled, so disabling the component doesn't detach it.
    /// Without a button nothing is attached.
    /// </summary>
    protected override void OnCreated() => Get<Button>()?.OnClick += LogEvent;

    protected override void OnDestroyed() => Get<Button>()?.OnClick -= LogEvent;

    public void LogEvent() => AnalyticsLogger.LogEvent(
        AnalyticsKeys.BUTTON_PRESS_EVENT, new AnalyticsLogger.Parameter(AnalyticsKeys.BUTTON_NAME_PARAM, buttonNameParamValue));
}
