using Engine.Interface;
using Engine.Objects;

namespace Game.Picker;

// What a lesson leaves of a page: one kind of things, one thing, or nothing.
public sealed partial class ObjectPickerSection
{
    private string? onlyButton; // the one thing that a lesson is about; empty while it lets none be taken

    /// <summary>Leaves one kind of things, or one sort of people; without a name, all of them.</summary>
    public void SetTutorialContext(string name)
    {
        foreach (var (itsName, button) in ContextButtons) button.Interactable = name.Length == 0 || itsName == name;
    }

    public void ResetContext() => SetTutorialContext("");

    /// <summary>The button of a kind or a sort.</summary>
    public Button? GetButton(string name) => ContextButtons.FirstOrDefault(its => its.Name == name).Button;

    /// <summary>The cell of a thing; if there are several, the last.</summary>
    public Button? GetSectionButton(string name) => diyButtonsList.FindLast(cell => cell.Name == name)?.Get<Button>();

    /// <summary>Nothing can be taken out here, but for what a lesson is about. That holds for all lists, until <see cref="ResetSectionButtons"/>.</summary>
    public void DisableSectionButtons(string exceptFor = "") => Free(exceptFor);

    public void ResetSectionButtons() => Free(null);

    private IEnumerable<(string Name, Button Button)> ContextButtons =>
        Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true).Select(static kind => (kind.Name, kind.Get<Button>()!))
        .Concat(sortingButtonMap.Select(static tab => (tab.Key, tab.Value.Get<Button>()!)));

    private void Free(string? name)
    {
        onlyButton = name;
        diyButtonsList.RemoveGone(); // a thing may have been thrown away while it was listed
        foreach (var cell in diyButtonsList) cell.ToggleButtons(IsFree(cell));
    }

    private bool IsFree(DIYSpawnButton cell) => onlyButton is null || cell.Name == onlyButton;
}
