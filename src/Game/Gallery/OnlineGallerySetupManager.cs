using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Trellum.UI;

namespace Game.Gallery;

/// <summary>Gives the gallery's pages what they work with, and opens the one from which something was fetched last.</summary>
public sealed class OnlineGallerySetupManager : Component
{
    private const string DefaultSection = "Object";

    // What the catalogue calls these kinds.
    private static readonly Dictionary<int, string> sections = new() { [2] = "StaticBG", [8] = "Food", [10] = "Table", [12] = "Chair", [13] = DefaultSection };

    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private APIUIHandler dialog = null!;
    [Setup] private OnlineGallerySceneNavigator onlineGallerySceneNavigator = null!;

    /// <summary>Back to the game.</summary>
    public void Close() => onlineGallerySceneNavigator.Close();

    protected override void OnCreated()
    {
        UploadedObjectLibrary.Initialize();
        APIUIHandler.OnObjectDownloadedEvent += SaveCurrentObjectType;
    }

    protected override void OnDestroyed() => APIUIHandler.OnObjectDownloadedEvent -= SaveCurrentObjectType;

    protected override void OnStarted()
    {
        var saver = Scenes.First<SaveDownloadedObjects>(); // the place below has one
        foreach (var section in tabOverlay.Sections)
        {
            if (section.Get<OnlineGalleryGenerator>() is not { } page) continue;
            page.sectionType = section.Object.Name;
            page.SetUpParameters(new(this, null, null, saver, null, static _ => { }, dialog));
        }
        OpenLastSelectedSection();
    }

    private void OpenLastSelectedSection()
    {
        tabOverlay.ShowSection(sections.GetValueOrDefault(Settings.GetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE), DefaultSection));
        Settings.SetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE, -1);
    }

    private void SaveCurrentObjectType() =>
        Settings.SetInt(StorageKeys.DOWNLOADED_OBJECT_TYPE, sections.First(section => section.Value == tabOverlay.SectionName).Key);
}
