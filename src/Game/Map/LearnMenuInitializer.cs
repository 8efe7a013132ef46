using Engine.Interface;
using Engine.Objects;
using Game.Guided;

namespace Game.Map;

/// <summary>Puts a dot on the way to the learning games when there is something new, until it is taken.</summary>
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
