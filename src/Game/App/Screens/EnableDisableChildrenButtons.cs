using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Enables or disables all buttons of a panel, including hidden ones.</summary>
public sealed class EnableDisableChildrenButtons : Component
{
    [Operation]
    public void EnableAllChildrenButtons() => SetButtonsEnabled(true);

    [Operation]
    public void DisableAllChildrenButtons() => SetButtonsEnabled(false);

    private void SetButtonsEnabled(bool on)
    {
        foreach (var button in Object.AllBelow<Button>(inactiveToo: true)) button.Interactable = on;
    }
}
