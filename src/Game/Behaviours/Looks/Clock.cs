/*
 * Turns three hands to the time from ExternalServices.Now, in a routine that starts when the
 * component is enabled and stops when it is disabled.
 */
using Engine.Objects;
using Game.App.Services;

namespace Game.Behaviours.Looks;

/// <summary>A wall clock that shows the real time.</summary>
public sealed class Clock : Component
{
    /// <summary>
    /// Seconds between updates. The second hand moves in whole seconds, so it jumps about this late
    /// at most.
    /// </summary>
    private const float TIME_STEP = 0.2f;

    [Setup] private SceneObject? hourHand;
    [Setup] private SceneObject? minuteHand;
    [Setup] private SceneObject? secondHand;

    private Routine? tickRoutine;

    protected override void OnEnabled() => tickRoutine = StartRoutine(Tick());

    protected override void OnDisabled() => StopRoutine(tickRoutine);

    private IEnumerator<Wait> Tick()
    {
        while (true)
        {
            Show(TimeOnly.FromDateTime(ExternalServices.Now));
            yield return Wait.Seconds(TIME_STEP);
        }
    }

    private void Show(TimeOnly time)
    {
        var partOfHour = (time.Second / 60f + time.Minute) / 60;
        Turn(secondHand, time.Second / 60f);
        Turn(minuteHand, partOfHour);
        // At 15:30, partOfHour is 0.5, so the share is (3 + 0.5) / 12, and the hand's angle
        // becomes -105 degrees.
        Turn(hourHand, (time.Hour % 12 + partOfHour) / 12);
    }

    /// <param name="share">Share of a whole turn, clockwise from twelve o'clock.</param>
    private static void Turn(SceneObject? hand, float share) => hand.Alive()?.Angle = -360 * share;
}
