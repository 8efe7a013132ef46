using Engine.Interface;
using Engine.Objects;

namespace Game.Picker;

// Limits a section to what a tutorial allows: one category, one item or nothing.
public sealed partial class ObjectPickerSection
{
    private string? onlyAllowedItem; // the only item that a tutorial allows; empty for none, null for all

    /// <summary>Allows only one category of items or characters, or all of them if the name is empty.</summary>
    public void SetTutorialContext(string name)
    {
        foreach (var (buttonName, button) in ContextButtons) button.Interactable = name.Length == 0 || buttonName == name;
    }

    public void ResetContext() => SetTutorialContext("");

    /// <summary>Returns the button of a category.</summary>
    public Button? GetButton(string name) => ContextButtons.FirstOrDefault(entry => entry.Name == name).Button;

    /// <summary>Returns the button of an item's cell, the last one if there are several.</summary>
    public Button? GetSectionButton(string name) => diyButtonsList.FindLast(cell => cell.Name == name)?.Get<Button>();

    /// <summary>Disables all cells except those of one item, also in later lists. Ends with <see cref="ResetSectionButtons"/>.</summary>
    public void DisableSectionButtons(string exceptFor = "") => AllowOnly(exceptFor);

    public void ResetSectionButtons() => AllowOnly(null);

    private IEnumerable<(string Name, Button Button)> ContextButtons =>
        Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true).Select(static category => (category.Name, category.Get<Button>()!))
        .Concat(sortingButtonMap.Select(static tab => (tab.Key, tab.Value.Get<Button>()!)));

    private void AllowOnly(string? name)
    {
        onlyAllowedItem = name;
        diyButtonsList.RemoveDestroyed(); // an item may have been deleted while it was listed
        foreach (var cell in diyButtonsList) cell.ToggleButtons(IsAllowed(cell));
    }

    private bool IsAllowed(DIYSpawnButton cell) => onlyAllowedItem is null || cell.Name == onlyAllowedItem;
}
