using Engine.Objects;
using Game.App.Navigation;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

// Which sections can be chosen. That depends on the open place and on the chosen pack.
public sealed partial class ObjectPickerRedesigned
{
    /// <summary>The pack of the player's own items, together with those that came with the game.</summary>
    public const string DIY_PACK_NAME = "DiyPack";

    [Setup] private SceneToPremadeObjectsList sceneToPremadeObjectsList = null!;
    [Setup] private ObjectPickerPackMenu packMenu = null!;
    [Setup] private string diySectionName = "";
    [Setup] private string bgSectionName = "";
    [Setup] private string normalSceneSectionNameFood = "";
    [Setup] private string normalSceneSectionNameSports = "";

    private string currentPack = DIY_PACK_NAME;
    private string previousPack = "";
    private ObjectPickerSectionButton? activeSectionButton;
    private ObjectPickerSectionButton? recentActiveSection; // the one from which the menu of packs was opened
    private bool isPackMenuSelected;

    /// <summary>The scene name of the pack whose items are listed, or <see cref="DIY_PACK_NAME"/>.</summary>
    public string CurrentPack
    {
        get => currentPack;
        private set
        {
            previousPack = currentPack;
            if (value == currentPack) return;
            currentPack = value;
            DisableAllButtonsAndClear();
        }
    }

    /// <summary>The button of the open section; null while a pack is being chosen.</summary>
    public ObjectPickerSectionButton? ActiveSectionButton => activeSectionButton.Alive();

    /// <summary>The pack that is listed when a place opens: a house has its own, all other places share one.</summary>
    private static string FirstPack => PlaceName.Current.IsOwnHouse ? PlaceName.Current.Scene : DIY_PACK_NAME;

    /// <summary>Lists the items of the place again, if the player has chosen another pack or is choosing one.</summary>
    public void ReturnToFirstPack()
    {
        if (PlaceName.Current.IsOwn && (isPackMenuSelected || CurrentPack != FirstPack)) ChooseFirstPack();
    }

    /// <summary>Shows the menu of packs instead of the items.</summary>
    public void OnPackButtonClicked()
    {
        packMenu.Object.Active = true;
        DisableAllButtons();
        DeselectActiveSectionButton();
    }

    /// <summary>Opens the sports section, in places that only offer food and sports.</summary>
    [Operation]
    public void OnSportsSectionOpened() => Open(normalSceneSectionNameSports);

    private void OnFoodSectionOpened() => Open(normalSceneSectionNameFood);

    private void Open(string sectionName)
    {
        tabOverlay.ShowSectionButton(sectionName);
        tabOverlay.GetTabButton(sectionName)?.OnSelected();
    }

    private void DeselectActiveSectionButton()
    {
        isPackMenuSelected = true;
        if (ActiveSectionButton is not { } button) return;
        recentActiveSection = button;
        button.SetSelected(false);
        activeSectionButton = null;
    }

    private void OnSectionChanged(string sectionName)
    {
        if (tabOverlay.GetTabButton(sectionName)?.Get<ObjectPickerSectionButton>() is { } button) CheckActiveSelectedSection(button);
    }

    /// <summary>Opens a section, and closes the menu of packs.</summary>
    private void CheckActiveSelectedSection(ObjectPickerSectionButton sectionButton)
    {
        HidePackMenu();
        ActiveSectionButton?.SetSelected(false);
        sectionButton.SetSelected(true);
        activeSectionButton = sectionButton;
    }

    /// <summary>Returns from the menu of packs to the section from which it was opened.</summary>
    private void LeavePackMenu()
    {
        HidePackMenu();
        if (ActiveSectionButton is null) OnSectionChanged(tabOverlay.SectionName);
    }

    private void HidePackMenu()
    {
        isPackMenuSelected = false;
        packMenu.Object.Active = false;
        EnableAllButtons();
    }

    /// <summary>Chooses the first pack for a place that has just opened.</summary>
    private void InitializePackMenu()
    {
        StopRoutine(waitTillObjPickerOpenCoroutine);
        DisableAllButtonsAndClear();
        if (!PlaceName.Current.IsOwn) return;
        packMenu.Initialize();
        ChooseFirstPack();
    }

    private void ChooseFirstPack()
    {
        CurrentPack = FirstPack;
        packMenu.SetCurrentScene(CurrentPack);
    }

    private void OnNewPackDownloaded(string sceneName) => CurrentPack = sceneName;

    /// <summary>Lists the items of a place or pack. The section stays the same, if there are items for it.</summary>
    private void OnDefaultPackOpened()
    {
        ReturnToSections(recentActiveSection);
        ClickActiveRoomButton();
    }

    /// <summary>Lists the player's own items. If that pack was chosen already, returns to the last section instead.</summary>
    private void OnDiyPackOpened()
    {
        CurrentPack = DIY_PACK_NAME;
        ReturnToSections(previousPack == DIY_PACK_NAME
            ? recentActiveSection
            : tabOverlay.GetTabButton(diySectionName)?.Get<ObjectPickerSectionButton>());
        ClickActiveRoomButton();
    }

    private void ReturnToSections(ObjectPickerSectionButton? wanted)
    {
        LeavePackMenu();
        UpdateSections();
        recentActiveSection = null;
        if (!tabOverlay.IsOverlayActive) return;
        if (wanted.Alive() is { Object.Active: true } button) objectPicker.ForcedShowSection(button.SectionName);
        else objectPicker.ShowCurrentSection();
    }

    private void UpdateSections()
    {
        if (PlaceName.Current.IsOwn)
        {
            HideEmptySections();
            return;
        }
        HideDefaultSection();
        tabOverlay.HideSectionButton(diySectionName);
        tabOverlay.HideSectionButton(bgSectionName);
        OnFoodSectionOpened();
    }

    /// <summary>Hides the sections that only make sense in a house.</summary>
    private void HideDefaultSection()
    {
        foreach (var section in tabOverlay.Sections)
        {
            var name = section.Object.Name;
            if (name != diySectionName && name != bgSectionName && !IsForOrdinaryPlaces(name)) tabOverlay.HideSectionButton(name);
        }
    }

    private bool IsForOrdinaryPlaces(string sectionName) =>
        sectionName == normalSceneSectionNameFood || sectionName == normalSceneSectionNameSports;

    /// <summary>Hides categories without any item, and sections without any category.</summary>
    private void HideEmptySections()
    {
        var packIcon = currentPack == DIY_PACK_NAME
            ? null
            : sceneToPremadeObjectsList.GetPremadeObjects(currentPack).Find(static list => list.sign is not null)?.sign;
        foreach (var section in tabOverlay.Sections)
        {
            var name = section.Object.Name;
            var categories = section.Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true);
            var selected = categories.Find(category => category.isSelected && HasAny(category)) ?? categories.Find(HasAny);
            foreach (var category in categories)
            {
                category.isSelected = category == selected;
                category.Object.Active = HasAny(category);
            }
            if (selected is null || IsForOrdinaryPlaces(name)) tabOverlay.HideSectionButton(name);
            else tabOverlay.ShowSectionButton(name);
            if (name != diySectionName && name != bgSectionName)
                tabOverlay.GetTabButton(name)?.Get<ObjectPickerSectionButton>()?.ShowIcon(packIcon);
        }
    }

    private bool HasAny(ObjectPickerRoomButton category) =>
        category.Room == ObjectPickerRoom.Background
            ? FindLooks(category.GetObjectType()).Any()
            : FindOwn(category.Room, category.GetObjectType()).Count > 0 || FindPremade(category.Room, category.GetObjectType()).Any();

    /// <summary>Returns the cells of own items, whatever pack is chosen.</summary>
    private IReadOnlyList<DIYSpawnButton> FindOwn(ObjectPickerRoom room, ObjectType type) => objectPicker.GetButtons(room, type);

    /// <summary>Returns the ready-made items of a category in the chosen pack, each once.</summary>
    private IEnumerable<PreMadeDiyObjectsList.ObjectToTypeData> FindPremade(ObjectPickerRoom room, ObjectType type) =>
        (currentPack == DIY_PACK_NAME
            ? sceneToPremadeObjectsList.GetBasePremadeObjects()
            : sceneToPremadeObjectsList.GetPremadeObjects(currentPack))
        .SelectMany(list => list.GetObjects(room, type)).DistinctBy(static data => data.objectName);
}
