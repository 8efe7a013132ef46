using Engine.Animation;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.Places;
using Trellum.UI;

namespace Game.Picker;

/// <summary>
/// The item catalogue: sections as tabs, the categories of a section beside them, and a list of cells. What it offers depends on
/// the open place and the chosen pack.
/// </summary>
public sealed partial class ObjectPickerRedesigned : Component
{
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private Animator? objectPickerAnimator;

    private ObjectPicker objectPicker = null!;

    /// <summary>Whether the catalogue has slid in.</summary>
    public bool objectPickerOpened { get; private set; }

    protected override void OnCreated()
    {
        objectPicker = Get<ObjectPicker>()!;
        ObjectPickerRoomButton.OnClickEvent += FetchObject;
        ObjectPicker.OnOnlineGalleryObjectDownloadedEvent += RefillActiveRoom;
        ObjectPickerPackMenu.OnDefaultPackSelectedEvent += OnDefaultPackOpened;
        ObjectPickerPackMenu.OnDiyPackSelectedEvent += OnDiyPackOpened;
        ObjectPickerPackMenu.OnNewPackDownloaded += OnNewPackDownloaded;
        ObjectPickerSectionButton.OnClickEvent += CheckActiveSelectedSection;
        tabOverlay.OnSectionChangedEvent += OnSectionChanged;
        BgObjectCreator.OnDiyObjectSpawnedEvent += OpenPickerOnObjectCreated;
        ObjectCreator.OnObjectSpawnedEvent += OpenPickerOnObjectCreated;
        ObjectCreator.OnDownloadedObjectCreatedEvent += EnableSectionOnObjectDownloaded;
        GameLogic.onLoadedEvent += InitializePackMenu;
    }

    protected override void OnDestroyed()
    {
        ObjectPickerRoomButton.OnClickEvent -= FetchObject;
        ObjectPicker.OnOnlineGalleryObjectDownloadedEvent -= RefillActiveRoom;
        ObjectPickerPackMenu.OnDefaultPackSelectedEvent -= OnDefaultPackOpened;
        ObjectPickerPackMenu.OnDiyPackSelectedEvent -= OnDiyPackOpened;
        ObjectPickerPackMenu.OnNewPackDownloaded -= OnNewPackDownloaded;
        ObjectPickerSectionButton.OnClickEvent -= CheckActiveSelectedSection;
        tabOverlay.OnSectionChangedEvent -= OnSectionChanged;
        BgObjectCreator.OnDiyObjectSpawnedEvent -= OpenPickerOnObjectCreated;
        ObjectCreator.OnObjectSpawnedEvent -= OpenPickerOnObjectCreated;
        ObjectCreator.OnDownloadedObjectCreatedEvent -= EnableSectionOnObjectDownloaded;
        GameLogic.onLoadedEvent -= InitializePackMenu;
    }

    /// <summary>Called when the catalogue is about to open.</summary>
    public void OnShow()
    {
        LeavePackMenu();
        UpdateSections();
        SlideIn();
    }

    /// <summary>Called when the catalogue was closed. The list stays filled, unless it shows samples that belong to the place.</summary>
    public void OnDismiss()
    {
        objectPickerOpened = false;
        if (bgPicker is not null) DisableAllButtonsAndClear();
    }

    /// <summary>Slides in, with the list as it was left.</summary>
    [Operation]
    public void SlideIn()
    {
        if (objectPickerOpened) return;
        objectPickerOpened = true;
        objectPickerAnimator?.ResetTrigger("SlideOut");
        objectPickerAnimator?.SetTrigger("SlideIn");
        if (!isPackMenuSelected) EnableAllButtons();
    }

    /// <summary>Slides out to make room for another screen, without closing the catalogue.</summary>
    [Operation]
    public void SlideOut()
    {
        if (!objectPickerOpened) return;
        objectPickerOpened = false;
        objectPickerAnimator?.ResetTrigger("SlideIn");
        objectPickerAnimator?.SetTrigger("SlideOut");
        DisableAllButtons();
    }

    private void EnableAllButtons() => tabOverlay.SectionParent.Active = true;

    /// <summary>Hides the list for a while. Previewed walls and floors become the chosen ones.</summary>
    private void DisableAllButtons()
    {
        tabOverlay.SectionParent.Active = false;
        bgPicker.Alive()?.SaveCurrent();
    }
}
