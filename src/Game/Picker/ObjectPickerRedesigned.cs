using Engine.Animation;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.Places;
using Trellum.UI;

namespace Game.Picker;

/// <summary>
/// The panel in which things are chosen: rooms as tabs, kinds of things beside them, and a list of cells. What it offers depends on the place that is open,
/// and on the pack that was chosen.
/// </summary>
public sealed partial class ObjectPickerRedesigned : Component
{
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private Animator? objectPickerAnimator;

    private ObjectPicker objectPicker = null!;

    /// <summary>It has slid in.</summary>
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

    /// <summary>It is about to be opened.</summary>
    public void OnShow()
    {
        LeavePackMenu();
        UpdateSections();
        SlideIn();
    }

    /// <summary>It was closed, without having slid out: next time it slides in anew. What lies in the list stays there, but for what belongs to the place.</summary>
    public void OnDismiss()
    {
        objectPickerOpened = false;
        if (bgPicker is not null) DisableAllButtonsAndClear();
    }

    /// <summary>Comes back to where it was.</summary>
    [Operation]
    public void SlideIn()
    {
        if (objectPickerOpened) return;
        objectPickerOpened = true;
        objectPickerAnimator?.ResetTrigger("SlideOut");
        objectPickerAnimator?.SetTrigger("SlideIn");
        if (!isPackMenuSelected) EnableAllButtons();
    }

    /// <summary>Makes room for something else, and stays as it is.</summary>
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

    /// <summary>Nothing can be chosen for a while. What was tried on the wall stays there.</summary>
    private void DisableAllButtons()
    {
        tabOverlay.SectionParent.Active = false;
        bgPicker.Alive()?.SaveCurrent();
    }
}
