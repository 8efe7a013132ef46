using Engine.Objects;
using Game.App.Navigation;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Picker;

// Which rooms can be chosen: that depends on the place that is open, and on whose things are offered.
public sealed partial class ObjectPickerRedesigned
{
    /// <summary>Stands for the player's own things, together with those that came with the game.</summary>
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
    private ObjectPickerSectionButton? recentActiveSection; // from which the menu of packs was opened
    private bool isPackMenuSelected;

    /// <summary>Whose things are offered: those of a place, or <see cref="DIY_PACK_NAME"/>.</summary>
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

    /// <summary>The room that is chosen; none while a pack is being chosen.</summary>
    public ObjectPickerSectionButton? ActiveSectionButton => activeSectionButton.Alive();

    /// <summary>Shows the menu of packs in place of the things.</summary>
    public void OnPackButtonClicked()
    {
        packMenu.Object.Active = true;
        DisableAllButtons();
        DeselectActiveSectionButton();
    }

    /// <summary>Turns to sports, where a place offers only food and sports.</summary>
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

    /// <summary>A room was chosen, perhaps from the menu of packs.</summary>
    private void CheckActiveSelectedSection(ObjectPickerSectionButton sectionButton)
    {
        HidePackMenu();
        ActiveSectionButton?.SetSelected(false);
        sectionButton.SetSelected(true);
        activeSectionButton = sectionButton;
    }

    /// <summary>Back to the room from which it was opened.</summary>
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

    /// <summary>Each place begins with the things that belong to it. It is no house: then with all, and the player's own.</summary>
    private void InitializePackMenu()
    {
        StopRoutine(waitTillObjPickerOpenCoroutine);
        DisableAllButtonsAndClear();
        if (!PlaceName.Here.IsOwn) return;
        packMenu.Initialize();
        CurrentPack = PlaceName.Here.IsOwnHouse ? PlaceName.Here.Scene : DIY_PACK_NAME;
        packMenu.SetCurrentScene(CurrentPack);
    }

    private void OnNewPackDownloaded(string sceneName) => CurrentPack = sceneName;

    /// <summary>The things of a place or a pack. The room stays the same, if they have such a room.</summary>
    private void OnDefaultPackOpened()
    {
        ReturnToSections(recentActiveSection);
        ClickActiveRoomButton();
    }

    /// <summary>The player's own things, or, if it was that pack already, the room that was left for the menu.</summary>
    private void OnDiyPackOpened()
    {
        CurrentPack = DIY_PACK_NAME;
        ReturnToSections(previousPack == DIY_PACK_NAME ? recentActiveSection : tabOverlay.GetTabButton(diySectionName)?.Get<ObjectPickerSectionButton>());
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
        if (PlaceName.Here.IsOwn)
        {
            HideEmptySections();
            return;
        }
        HideDefaultSection();
        tabOverlay.HideSectionButton(diySectionName);
        tabOverlay.HideSectionButton(bgSectionName);
        OnFoodSectionOpened();
    }

    /// <summary>The rooms of a house make no sense elsewhere.</summary>
    private void HideDefaultSection()
    {
        foreach (var section in tabOverlay.Sections)
            if (section.Object.Name is var name && name != diySectionName && name != bgSectionName && !IsForOrdinaryPlaces(name)) tabOverlay.HideSectionButton(name);
    }

    private bool IsForOrdinaryPlaces(string sectionName) => sectionName == normalSceneSectionNameFood || sectionName == normalSceneSectionNameSports;

    /// <summary>A kind without any thing isn't shown, nor a room without any kind.</summary>
    private void HideEmptySections()
    {
        var sign = currentPack == DIY_PACK_NAME ? null : sceneToPremadeObjectsList.GetPremadeObjects(currentPack).Find(static list => list.sign is not null)?.sign;
        foreach (var section in tabOverlay.Sections)
        {
            var kinds = section.Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true);
            var opensWith = kinds.Find(kind => kind.isSelected && HasAny(kind)) ?? kinds.Find(HasAny);
            foreach (var kind in kinds)
            {
                kind.isSelected = kind == opensWith;
                kind.Object.Active = HasAny(kind);
            }
            if (opensWith is null || IsForOrdinaryPlaces(section.Object.Name)) tabOverlay.HideSectionButton(section.Object.Name);
            else tabOverlay.ShowSectionButton(section.Object.Name);
            if (section.Object.Name != diySectionName && section.Object.Name != bgSectionName) tabOverlay.GetTabButton(section.Object.Name)?.Get<ObjectPickerSectionButton>()?.ShowSign(sign);
        }
    }

    private bool HasAny(ObjectPickerRoomButton kind) =>
        kind.Room == ObjectPickerRoom.Background ? FindLooks(kind.GetObjectType()).Any() : FindOwn(kind.Room, kind.GetObjectType()).Count > 0 || FindPremade(kind.Room, kind.GetObjectType()).Any();

    /// <summary>What players made has a page of its own, whatever pack they look at.</summary>
    private IReadOnlyList<DIYSpawnButton> FindOwn(ObjectPickerRoom room, ObjectType type) => objectPicker.GetButtons(room, type);

    /// <summary>The ready-made things of a kind that the pack has, each once.</summary>
    private IEnumerable<PreMadeDiyObjectsList.ObjectToTypeData> FindPremade(ObjectPickerRoom room, ObjectType type) =>
        (currentPack == DIY_PACK_NAME ? sceneToPremadeObjectsList.GetBasePremadeObjects() : sceneToPremadeObjectsList.GetPremadeObjects(currentPack))
        .SelectMany(list => list.GetObjects(room, type)).DistinctBy(static data => data.objectName);
}
