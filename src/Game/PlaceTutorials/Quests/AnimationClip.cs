using Engine.Animation;
using Engine.Objects;

namespace Game.PlaceTutorials.Quests;

/// <summary>An animation whose length a task waits for.</summary>
public sealed class AnimationClip
{
    [Setup] private Controller controller = null!;
    [Setup] private string state = "";

    /// <summary>The length in seconds, or null if the animation doesn't exist.</summary>
    public float? Length => controller.GetLength(state);
}
