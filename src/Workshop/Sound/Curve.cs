namespace Workshop.Sound;

/// <summary>The soft curve along which everything here swells and fades.</summary>
public static class Curve
{
    /// <summary>From 0 to 1, slowly at both ends.</summary>
    public static float Rise(double along) => (float)(.5 - .5 * Math.Cos(Math.PI * Math.Clamp(along, 0, 1)));
}
