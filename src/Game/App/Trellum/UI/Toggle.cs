using Engine.Objects;

namespace Trellum.UI;

/// <summary>A switch with one object for its on state and one for its off state.</summary>
public sealed class Toggle : Component
{
    [Setup] private bool isOn;

    /// <summary>Raised when the player has changed the state.</summary>
    public event Action? OnToggledEvent;

    public bool IsOn => isOn;

    [Setup] private SceneObject OnObj { get; set; } = null!;

    [Setup] private SceneObject OffObj { get; set; } = null!;

    protected override void OnCreated() => Draw();

    /// <summary>Sets the state without raising <see cref="OnToggledEvent"/>.</summary>
    [Operation]
    public void SetState(bool on)
    {
        isOn = on;
        Draw();
    }

    [Operation]
    public void ToggleState()
    {
        SetState(!isOn);
        OnToggledEvent.Raise();
    }

    private void Draw()
    {
        OnObj.Active = isOn;
        OffObj.Active = !isOn;
    }
}
