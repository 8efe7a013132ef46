namespace Engine.Interface;

/// <summary>Takes the pointer to the interface, once a frame, before the game reads it.</summary>
internal static class PointerEvents
{
    public static void Process() { }
}
