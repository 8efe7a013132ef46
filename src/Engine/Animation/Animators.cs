namespace Engine.Animation;

/// <summary>Moves all controllers on, once a frame, after the routines.</summary>
internal static class Animators
{
    public static void Advance() { }
}
