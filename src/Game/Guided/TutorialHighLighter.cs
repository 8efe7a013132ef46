using Engine.Objects;

namespace Game.Guided;

/// <summary>Draws attention to a button: a dot says that something new waits behind it.</summary>
public sealed class TutorialHighLighter : Component
{
    [Setup] private SceneObject notificationDot = null!;
    [Setup] private SceneObject? arrow;

    public void SetNotificationDotActive(bool active)
    {
        notificationDot.Active = active;
        if (arrow is not null) arrow.Active = active;
    }
}
