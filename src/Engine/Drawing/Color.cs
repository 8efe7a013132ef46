using System.Globalization;
using System.Numerics;
using SkiaSharp;

namespace Engine.Drawing;

/// <summary>A colour: red, green, blue and opacity, each from 0 to 1.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1);
    public static readonly Color Black = new(0, 0, 0);

    /// <summary>Returns hue, saturation and value, each from 0 to 1.</summary>
    public Vector3 ToHsv()
    {
        var max = MathF.Max(R, MathF.Max(G, B));
        var min = MathF.Min(R, MathF.Min(G, B));
        var range = max - min;
        if (range == 0) return new Vector3(0, 0, max);
        var hue = max == R ? (G - B) / range : max == G ? 2 + (B - R) / range : 4 + (R - G) / range;
        return new Vector3((hue + 6) % 6 / 6, range / max, max);
    }

    public static Color FromHsv(float hue, float saturation, float value)
    {
        float Channel(float shift)
        {
            var k = (shift + hue * 6) % 6;
            return value - value * saturation * Math.Clamp(MathF.Min(k, 4 - k), 0, 1);
        }
        return new Color(Channel(5), Channel(3), Channel(1));
    }

    /// <summary>Reads #RGB, #RGBA, #RRGGBB or #RRGGBBAA.</summary>
    public static bool TryParse(string? text, out Color color)
    {
        color = White;
        if (text is not ['#', ..] || text.Length is not (4 or 5 or 7 or 9)) return false;
        var digits = text.Length > 5 ? text[1..] : string.Concat(text.Skip(1).Select(digit => new string(digit, 2)));
        if (!uint.TryParse(digits.PadRight(8, 'F'), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var value))
            return false;
        color = new Pixel((byte)(value >> 24), (byte)(value >> 16), (byte)(value >> 8), (byte)value).ToColor();
        return true;
    }

    /// <summary>Reads a colour as content writes it, such as #FFB366. Throws a <see cref="FormatException"/> if it isn't one.</summary>
    public static Color Parse(string text) =>
        TryParse(text, out var color) ? color : throw new FormatException($"{text} isn't a colour; write #RRGGBB or #RRGGBBAA");

    /// <summary>Multiplies two colours, channel by channel.</summary>
    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);

    public Color WithAlpha(float alpha) => this with { A = alpha };

    /// <summary>Rounds the colour to 8 bits a channel.</summary>
    public Pixel ToPixel() => new(ToByte(R), ToByte(G), ToByte(B), ToByte(A));

    /// <summary>Returns six digits without # and alpha, such as FFB366.</summary>
    public string ToHex() => $"{ToByte(R):X2}{ToByte(G):X2}{ToByte(B):X2}";

    public override string ToString() => $"#{ToHex()}{ToByte(A):X2}";

    internal SKColor ToSkia() => new(ToByte(R), ToByte(G), ToByte(B), ToByte(A));

    private static byte ToByte(float channel) => (byte)MathF.Round(Math.Clamp(channel, 0, 1) * 255);
}
