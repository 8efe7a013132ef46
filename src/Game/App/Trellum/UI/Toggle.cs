using Engine.Objects;

namespace Trellum.UI;

/// <summary>A switch that shows one object when it is on and another when it is off.</summary>
public sealed class Toggle : Component
{
    [Setup] private bool isOn;

    /// <summary>The player turned it over.</summary>
    public event Action? OnToggledEvent;

    public bool IsOn => isOn;

    [Setup] private SceneObject OnObj { get; set; } = null!;

    [Setup] private SceneObject OffObj { get; set; } = null!;

    protected override void OnCreated() => Draw();

    /// <summary>Sets it without telling anybody.</summary>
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
