using Engine.Animation;
using Engine.Objects;

namespace Game.PlaceTutorials.Quests;

/// <summary>An animation whose length a task waits for.</summary>
public sealed class AnimationClip
{
    [Setup] private Controller controller = null!;
    [Setup] private string state = "";

    public float? Length => controller.GetLength(state);
}
