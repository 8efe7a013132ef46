using Engine.Objects;

namespace Game.Guided;

/// <summary>A button that shows something with one press and hides it with the next.</summary>
public sealed class TutorialToggles : Component
{
    [Setup] private SceneObject gameObjectToToggle = null!;

    /// <summary>Others may show or hide it as well.</summary>
    public bool isSelected => gameObjectToToggle.Active;

    protected override void OnCreated() => Show(false);

    [Operation]
    public void Toggle() => Show(!isSelected);

    [Operation]
    public void HardTurnOff() => Show(false);

    private void Show(bool on) => gameObjectToToggle.Active = on;
}
