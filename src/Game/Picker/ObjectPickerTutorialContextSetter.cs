using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Restricts the catalogue to one section and category during a tutorial, until <see cref="Reset"/> is called.</summary>
public sealed class ObjectPickerTutorialContextSetter : Component
{
    private static ObjectPickerTutorialContextSetter? instance;

    [Setup] private List<Button> buttonsToDisable = [];
    [Setup] private TabOverlay tabOverlay = null!;

    private ObjectPickerSection? objectPickerSection; // the one that was restricted last

    /// <summary>The instance that belongs to the item catalogue, which survives scene changes.</summary>
    public static ObjectPickerTutorialContextSetter? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Destroy();
    }

    /// <param name="context">The name of the section that can still be opened.</param>
    public void SetContext(string context)
    {
        foreach (var tab in tabOverlay.TabButtons) SetInteractable(tab.Object, tab.SectionName == context);
        foreach (var button in buttonsToDisable) button.Interactable = false;
    }

    public void Reset()
    {
        foreach (var tab in tabOverlay.TabButtons) SetInteractable(tab.Object, true);
        foreach (var button in buttonsToDisable) button.Interactable = true;
        objectPickerSection?.ResetContext();
        objectPickerSection?.ResetSectionButtons();
        objectPickerSection = null;
    }

    public TabButton? GetTabButton(string sectionName) => tabOverlay.GetTabButton(sectionName);

    public ObjectPickerSection? GetTabSection(string sectionName) => tabOverlay.GetSection(sectionName)?.Get<ObjectPickerSection>();

    /// <summary>Restricts a section to one category, and returns the category's button.</summary>
    public Button? GetSortingButton(string sectionName, string name)
    {
        objectPickerSection = GetTabSection(sectionName);
        objectPickerSection?.SetTutorialContext(name);
        return objectPickerSection?.GetButton(name);
    }

    private static void SetInteractable(SceneObject part, bool isInteractable) =>
        part.FindBelow<Button>(inactiveToo: true)?.Interactable = isInteractable;
}
