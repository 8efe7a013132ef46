namespace Engine.Audio;

/// <summary>The groups of sounds and their volumes.</summary>
public static class Mixer
{
    internal static void Advance() { }
}
