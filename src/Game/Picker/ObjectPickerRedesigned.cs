using Engine.Animation;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.WorldModel;
using Game.WorldModel.Made;
using Trellum.UI;

namespace Game.Picker;

/// <summary>
/// The panel in which things are chosen: rooms as tabs, kinds of things beside them, and a list of cells. What it offers depends on the place that is open,
/// and on the pack that was chosen.
/// </summary>
public sealed partial class ObjectPickerRedesigned : Component
{
    /// <summary>Stands for the player's own things, together with those that came with the game.</summary>
    public const string DIY_PACK_NAME = "DiyPack";

    [Setup] private SceneToPremadeObjectsList sceneToPremadeObjectsList = null!;
    [Setup] private string diySectionName = "";
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private Animator? objectPickerAnimator;
    [Setup] private ObjectPickerPackMenu packMenu = null!;

    private ObjectPicker objectPicker = null!;
    private string currentPack = DIY_PACK_NAME;

    /// <summary>It has slid in.</summary>
    public bool objectPickerOpened { get; private set; }

    /// <summary>Whose things are offered: those of a place, or <see cref="DIY_PACK_NAME"/>.</summary>
    public string CurrentPack
    {
        get => currentPack;
        private set
        {
            if (value == currentPack) return;
            currentPack = value;
            DisableAllButtonsAndClear();
        }
    }

    protected override void OnCreated()
    {
        objectPicker = Get<ObjectPicker>()!;
        ObjectPickerRoomButton.OnClickEvent += FetchObject;
        ObjectPickerPackMenu.OnDefaultPackSelectedEvent += OnDefaultPackOpened;
        ObjectPickerPackMenu.OnDiyPackSelectedEvent += OnDiyPackOpened;
        ObjectPickerPackMenu.OnNewPackDownloaded += OnNewPackDownloaded;
        GameLogic.onLoadedEvent += InitializePackMenu;
        tabOverlay.OnSectionChangedEvent += CheckActiveSelectedSection;
        ObjectCreator.OnObjectSpawnedEvent += OpenPickerOnObjectCreated;
        BgObjectCreator.OnDiyObjectSpawnedEvent += OpenPickerOnObjectCreated;
        ObjectCreator.OnDownloadedObjectCreatedEvent += EnableSectionOnObjectDownloaded;
    }

    protected override void OnDestroyed()
    {
        ObjectPickerRoomButton.OnClickEvent -= FetchObject;
        ObjectPickerPackMenu.OnDefaultPackSelectedEvent -= OnDefaultPackOpened;
        ObjectPickerPackMenu.OnDiyPackSelectedEvent -= OnDiyPackOpened;
        ObjectPickerPackMenu.OnNewPackDownloaded -= OnNewPackDownloaded;
        GameLogic.onLoadedEvent -= InitializePackMenu;
        tabOverlay.OnSectionChangedEvent -= CheckActiveSelectedSection;
        ObjectCreator.OnObjectSpawnedEvent -= OpenPickerOnObjectCreated;
        BgObjectCreator.OnDiyObjectSpawnedEvent -= OpenPickerOnObjectCreated;
        ObjectCreator.OnDownloadedObjectCreatedEvent -= EnableSectionOnObjectDownloaded;
    }

    /// <summary>It is about to be opened.</summary>
    public void OnShow()
    {
        ShowPacks(false);
        UpdateSections();
        SlideIn();
    }

    /// <summary>It was closed, without having slid out: next time it slides in anew.</summary>
    public void OnDismiss() => objectPickerOpened = false;

    [Operation]
    public void SlideIn()
    {
        if (objectPickerOpened) return;
        objectPickerOpened = true;
        objectPickerAnimator?.ResetTrigger("SlideOut");
        objectPickerAnimator?.SetTrigger("SlideIn");
    }

    [Operation]
    public void SlideOut()
    {
        if (!objectPickerOpened) return;
        objectPickerOpened = false;
        objectPickerAnimator?.ResetTrigger("SlideIn");
        objectPickerAnimator?.SetTrigger("SlideOut");
    }

    /// <summary>Shows the menu of packs in place of the things.</summary>
    public void OnPackButtonClicked() => ShowPacks(true);

    /// <summary>Each place begins with the things that belong to it. It is no house: then with all, and the player's own.</summary>
    private void InitializePackMenu()
    {
        DisableAllButtonsAndClear();
        if (!PlaceName.Here.IsOwn) return;
        packMenu.Initialize();
        CurrentPack = PlaceName.Here.IsOwnHouse ? PlaceName.Here.Scene : DIY_PACK_NAME;
        packMenu.SetCurrentScene(CurrentPack);
    }

    private void OnNewPackDownloaded(string sceneName) => CurrentPack = sceneName;

    private void OnDefaultPackOpened() => OpenPack(null);

    private void OnDiyPackOpened()
    {
        CurrentPack = DIY_PACK_NAME;
        OpenPack(diySectionName);
    }

    private void OpenPack(string? section)
    {
        ShowPacks(false);
        UpdateSections();
        if (!tabOverlay.IsOverlayActive) return;
        if (section is not null && tabOverlay.GetTabButton(section) is { Object.Active: true }) tabOverlay.ShowSection(section);
        else objectPicker.ShowCurrentSection();
        SelectedKind?.OnClick();
    }

    private void CheckActiveSelectedSection(string sectionName) => ShowPacks(false);

    private void ShowPacks(bool isOn) => (packMenu.Object.Active, tabOverlay.SectionParent.Active) = (isOn, !isOn);

    private ObjectPickerRoomButton? SelectedKind => tabOverlay.GetSection(tabOverlay.SectionName)?.Object.AllBelow<ObjectPickerRoomButton>().Find(static kind => kind.isSelected);

    /// <summary>A kind without any thing isn't shown, nor a room without any kind.</summary>
    private void UpdateSections()
    {
        foreach (var section in tabOverlay.Sections)
        {
            var kinds = section.Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true);
            var opensWith = kinds.Find(kind => kind.isSelected && HasAny(kind)) ?? kinds.Find(HasAny);
            foreach (var kind in kinds)
            {
                kind.isSelected = kind == opensWith;
                kind.Object.Active = HasAny(kind);
            }
            if (opensWith is null) tabOverlay.HideSectionButton(section.Object.Name);
            else tabOverlay.ShowSectionButton(section.Object.Name);
        }
    }

    private bool HasAny(ObjectPickerRoomButton kind) => FindOwn(kind.Room, kind.GetObjectType()).Count > 0 || FindPremade(kind.Room, kind.GetObjectType()).Any();

    /// <summary>Players find what they made in their own pack.</summary>
    private IReadOnlyList<DIYSpawnButton> FindOwn(ObjectPickerRoom room, ObjectType type) => currentPack == DIY_PACK_NAME ? objectPicker.GetButtons(room, type) : [];

    /// <summary>The ready-made things of a kind that the pack has, each once.</summary>
    private IEnumerable<PreMadeDiyObjectsList.ObjectToTypeData> FindPremade(ObjectPickerRoom room, ObjectType type) =>
        (currentPack == DIY_PACK_NAME ? sceneToPremadeObjectsList.GetBasePremadeObjects() : sceneToPremadeObjectsList.GetPremadeObjects(currentPack))
        .SelectMany(list => list.GetObjects(room, type)).DistinctBy(static data => data.objectName);
}
