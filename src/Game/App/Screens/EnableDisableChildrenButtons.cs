using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Switches all buttons of a panel on or off, hidden ones too.</summary>
public sealed class EnableDisableChildrenButtons : Component
{
    [Operation]
    public void EnableAllChildrenButtons() => Switch(true);

    [Operation]
    public void DisableAllChildrenButtons() => Switch(false);

    private void Switch(bool on)
    {
        foreach (var button in Object.AllBelow<Button>(inactiveToo: true)) button.Interactable = on;
    }
}
