using Engine.Interface;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Narrows the catalogue to what a lesson is about: one page, and there one kind of things. All else rests until <see cref="Reset"/>.</summary>
public sealed class ObjectPickerTutorialContextSetter : Component
{
    private static ObjectPickerTutorialContextSetter? instance;

    [Setup] private List<Button> buttonsToDisable = [];
    [Setup] private TabOverlay tabOverlay = null!;

    private ObjectPickerSection? objectPickerSection; // that was narrowed last

    /// <summary>The catalogue that came with the first place which has one.</summary>
    public static ObjectPickerTutorialContextSetter? Instance => instance.Alive();

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Destroy();
    }

    /// <param name="context">The page that can still be opened.</param>
    public void SetContext(string context)
    {
        foreach (var tab in tabOverlay.TabButtons) LetPress(tab.Object, tab.SectionName == context);
        foreach (var button in buttonsToDisable) button.Interactable = false;
    }

    public void Reset()
    {
        foreach (var tab in tabOverlay.TabButtons) LetPress(tab.Object, true);
        foreach (var button in buttonsToDisable) button.Interactable = true;
        objectPickerSection?.ResetContext();
        objectPickerSection?.ResetSectionButtons();
        objectPickerSection = null;
    }

    public TabButton? GetTabButton(string sectionName) => tabOverlay.GetTabButton(sectionName);

    public ObjectPickerSection? GetTabSection(string sectionName) => tabOverlay.GetSection(sectionName)?.Get<ObjectPickerSection>();

    /// <summary>Leaves one kind of things on a page, and answers its button.</summary>
    public Button? GetSortingButton(string sectionName, string name)
    {
        objectPickerSection = GetTabSection(sectionName);
        objectPickerSection?.SetTutorialContext(name);
        return objectPickerSection?.GetButton(name);
    }

    private static void LetPress(SceneObject part, bool on) => part.FindBelow<Button>(inactiveToo: true)?.Interactable = on;
}
