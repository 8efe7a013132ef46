using Engine.Objects;

namespace Game.Behaviours.Supplies;

/// <summary>Shows the remaining time in words, such as "02 hours 01 min", and stops when it has run out.</summary>
public sealed class DynamicCounter : Counter
{
    [Setup] private string daysFormat = "{d} days";
    [Setup] private string dayFormat = "{d} day";
    [Setup] private string hoursFormat = "{h} hours";
    [Setup] private string hourFormat = "{h} hour";
    [Setup] private string minutesFormat = "{m} mins";
    [Setup] private string minuteFormat = "{m} min";
    [Setup] private string secondsFormat = "{s}s";
    [Setup] private string secondFormat = "{s}s";
    [Setup] private string separator = " ";
    [Setup] private string suffixText = "";
    [Setup] private int numUnitsToShow = 2;
    [Setup] private bool displayZeroMinutes;

    protected override void Count()
    {
        if (RemainingTimeSpan >= TimeSpan.Zero)
        {
            ShowRemaining();
            return;
        }
        Expire();
        isActive = false;
    }

    protected override string? Describe(TimeSpan left)
    {
        var units = DescribeUnits(left);
        if (units.Count == 0) return null;
        var text = displayZeroMinutes && units.Count == 1 ? $"00{separator}{units[0]}" : string.Join(separator, units.Take(numUnitsToShow));
        return text + suffixText;
    }

    /// <summary>
    /// Returns the texts for all units, from the largest that isn't 0 down to the seconds.
    /// Minutes are always in the plural if there are days, and seconds if there are hours.
    /// </summary>
    private List<string> DescribeUnits(TimeSpan left)
    {
        var hasDays = left.Days > 0;
        var hasHours = left.TotalHours >= 1;
        var hasMinutes = left.TotalMinutes >= 1;
        var units = new List<string>();
        if (hasDays) units.Add((left.Days > 1 ? daysFormat : dayFormat).Replace("{d}", $"{left.Days}", StringComparison.Ordinal));
        if (hasHours) units.Add((left.Hours > 1 ? hoursFormat : hourFormat).Replace("{h}", $"{left.Hours:00}", StringComparison.Ordinal));
        if (hasMinutes)
        {
            units.Add((left.Minutes > 1 || hasDays ? minutesFormat : minuteFormat)
                .Replace("{m}", $"{left.Minutes:00}", StringComparison.Ordinal));
        }
        if (left.TotalSeconds >= 1)
        {
            units.Add((left.Seconds > 1 || hasHours ? secondsFormat : secondFormat)
                .Replace("{s}", $"{left.Seconds:00}", StringComparison.Ordinal));
        }
        return units;
    }
}
