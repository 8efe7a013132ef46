using Engine.Interface;
using Engine.Objects;
using Game.Guided;

namespace Game.Map;

/// <summary>Shows a dot on the button for the learning games if there is something new, until it is pressed.</summary>
public sealed class LearnMenuInitializer : Component
{
    [Setup] private SceneObject learnButton = null!;

    [Operation]
    public void SetNewNotificationOnMainButton()
    {
        learnButton.ShowDot(true);
        if (learnButton.Get<Button>() is not { } button) return;
        button.OnClick -= DisableNewNotificationOnMainButton;
        button.OnClick += DisableNewNotificationOnMainButton;
    }

    [Operation]
    public void DisableNewNotificationOnMainButton()
    {
        learnButton.Get<Button>()?.OnClick -= DisableNewNotificationOnMainButton;
        learnButton.ShowDot(false);
    }
}
