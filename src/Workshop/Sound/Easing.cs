namespace Workshop.Sound;

/// <summary>The smooth curve for all fades.</summary>
public static class Easing
{
    /// <summary>Returns a value that rises from 0 to 1, slowly at both ends.</summary>
    public static float Rise(double progress) => (float)(.5 - .5 * Math.Cos(Math.PI * Math.Clamp(progress, 0, 1)));
}
