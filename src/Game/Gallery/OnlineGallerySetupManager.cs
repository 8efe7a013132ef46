using Engine.Objects;
using Engine.Storage;
using Game.App.Services;
using Game.App.Storing;
using Game.GalleryClient;
using Trellum.UI;

namespace Game.Gallery;

/// <summary>Sets up the gallery's pages, and opens the one from which something was downloaded last.</summary>
public sealed class OnlineGallerySetupManager : Component
{
    private const string DefaultSection = "Object";

    // The sections by the catalogue's numbers for their kinds.
    private static readonly Dictionary<int, string> Sections = new()
    {
        [2] = "StaticBG", [8] = "Food", [10] = "Table", [12] = "Chair", [13] = DefaultSection,
    };

    [Setup] private TabOverlay? tabOverlay;
    [Setup] private List<string> buttonsToHide = []; // sections that exist only for places that players furnish themselves
    [Setup] private APIUIHandler dialog = null!;
    [Setup] private OnlineGallerySceneNavigator onlineGallerySceneNavigator = null!;
    [Setup] private SaveDownloadedObjects saveDownloadedObjects = null!;

    /// <summary>Raised when a page is about to request its cards.</summary>
    public static event Action? OnTabSwitchedEvent;

    protected override void OnCreated()
    {
        UploadedObjectLibrary.Initialize();
        OwnCreations.RemoveMissingEntries();
    }

    public void Close() => onlineGallerySceneNavigator.Close();

    public void Initialize()
    {
        AndroidPerformanceTunerManager.Instance?.OnSceneLoaded();
        foreach (var page in Object.AllBelow<OnlineGalleryGenerator>(inactiveToo: true))
        {
            page.sectionType = page.Object.Name;
            page.SetUpParameters(new(ToggleTabButtons, dialog, saveDownloadedObjects, this));
            page.SetProperSubObjectType();
        }
        ToggleOnlineGalleryButtons();
    }

    public void OpenLastSelectedSection() =>
        OpenSection(Sections.GetValueOrDefault(Settings.GetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE), DefaultSection));

    public void OpenSection(string sectionName)
    {
        if (tabOverlay?.GetTabButton(sectionName) is not { } tab) return;
        tabOverlay.ShowSection(tab.Object.IsActive ? sectionName : DefaultSection);
        tabOverlay.GetTabButton(tabOverlay.SectionName)?.Get<OnlineGalleryTabButtonHandler>()?.SaveObjectType();
    }

    /// <summary>Removes all cards of a page from the start index on.</summary>
    public void DestroyButtons(OrderedDictionary<string, ObjectGalleryButton> cards, int startIndex) =>
        Get<SceneGalleryButtonsManager>()?.DestroyButtons(cards, startIndex);

    /// <summary>Shows sections such as tables only if the gallery was opened from a place that players furnish themselves.</summary>
    public void ToggleOnlineGalleryButtons()
    {
        if (Get<OnlineGalleryButtonsManager>() is not { } buttonsManager) return;
        foreach (var section in buttonsToHide) tabOverlay?.GetTabButton(section)?.Object.Active = buttonsManager.IsOpenedFromDiyScene;
    }

    internal static void ToggleTabButtons(bool areCardsThere)
    {
        if (!areCardsThere) OnTabSwitchedEvent.Raise();
    }
}
