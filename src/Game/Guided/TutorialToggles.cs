using Engine.Objects;

namespace Game.Guided;

/// <summary>Shows an object with one press of a button and hides it with the next.</summary>
public sealed class TutorialToggles : Component
{
    [Setup] private SceneObject gameObjectToToggle = null!;

    /// <summary>Whether the object is visible. Other components may change this as well.</summary>
    public bool isSelected => gameObjectToToggle.Active;

    protected override void OnCreated() => Show(false);

    [Operation]
    public void Toggle() => Show(!isSelected);

    [Operation]
    public void HardTurnOff() => Show(false);

    private void Show(bool isVisible) => gameObjectToToggle.Active = isVisible;
}
