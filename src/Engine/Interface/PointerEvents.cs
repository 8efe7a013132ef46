namespace Engine.Interface;

/// <summary>Takes the pointer to the interface, once a frame, before the game reads it.</summary>
public static class PointerEvents
{
    /// <summary>How many pixels a finger may stray before a press becomes a drag.</summary>
    public static int DragThreshold { get; set; } = 5;

    internal static void Process() => Canvas.FollowCameras();
}
