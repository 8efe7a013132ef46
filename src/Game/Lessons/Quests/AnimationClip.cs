using Engine.Animation;
using Engine.Objects;

namespace Game.Lessons.Quests;

/// <summary>A clip whose length somebody waits for.</summary>
public sealed class AnimationClip
{
    [Setup] private Controller controller = null!;
    [Setup] private string state = "";

    public float? Length => controller.LengthOf(state);
}
