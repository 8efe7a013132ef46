/*
 * Turns dates into text and back without keeping state; ages are measured against
 * ExternalServices.Now, by seconds below 48 hours and by whole days from there.
 */
using System.Globalization;
using Game.App.Services;

namespace Game.App;

/// <summary>Formats and parses dates, and describes how long ago something was.</summary>
public static class TimeHelper
{
    private const string ParseableFormat = "MMM d, yyyy h:mmtt";

    public static string GetParseableFormat() => ParseableFormat;

    public static string ParseableFormatDateTime(DateTime date) => date.ToString(ParseableFormat, CultureInfo.CurrentCulture);

    /// <summary>
    /// Throws a FormatException unless the text fits the pattern, with English month names and AM
    /// or PM.
    /// </summary>
    public static DateTime GetDateTimeForString(string text) => DateTime.ParseExact(text, ParseableFormat, CultureInfo.InvariantCulture);

    public static string ReadableFormatDateTime(DateTime date)
    {
        var culture = CultureInfo.CurrentCulture;
        return $"{date.ToString("MMM d, yyyy", culture)} at {date.ToString("h:mmtt", culture).ToLower(culture)}";
    }

    public static string HumanElapsedTime(DateTime date)
    {
        // Duration drops the sign, so a date five minutes ahead also reads "5 minutes ago".
        var elapsed = (ExternalServices.Now - date).Duration();
        // The first matching limit wins, so the limits must ascend.
        return elapsed.TotalSeconds switch
        {
            < 60 => elapsed.Seconds == 1 ? "one second ago" : $"{elapsed.Seconds} seconds ago",
            < 2 * 60 => "a minute ago",
            < 45 * 60 => $"{elapsed.Minutes} minutes ago",
            < 119 * 60 => "an hour ago",
            < 48 * 3600 => $"{(int)elapsed.TotalHours} hours ago",
            _ => DescribeDays(elapsed.Days),
        };
    }

    /// <summary>
    /// Gets at least 2 days from its caller; division rounds down, so 359 days give 11 months.
    /// </summary>
    private static string DescribeDays(int days) => days switch
    {
        < 30 => $"{days} days ago",
        < 60 => "one month ago",
        < 360 => $"{days / 30} months ago",
        < 2 * 365 => "one year ago",
        _ => $"{days / 365} years ago",
    };
}
