/*
 * Divides by the largest of thousand, million or billion that fits and keeps at most four
 * characters before the suffix.
 */
using System.Globalization;

namespace Game.App;

/// <summary>Shortens large numbers, such as 1234 to 1.23K.</summary>
public static class NumberShortner
{
    private const int MaxTextLength = 4;

    public static string GetShortendNumber(long number)
    {
        var (divisor, suffix) = number switch
        {
            >= 1_000_000_000 => (1e9, "B"),
            >= 1_000_000 => (1e6, "M"),
            >= 1000 => (1e3, "K"),
            _ => (1, ""),
        };
        var text = (number / divisor).ToString("0.##", CultureInfo.InvariantCulture);
        // 12340 gives "12.34", which is cut to "12." and then to "12", so the result is 12K.
        if (text.Length > MaxTextLength) text = text[..(MaxTextLength - 1)].TrimEnd('.');
        return text + suffix;
    }
}
