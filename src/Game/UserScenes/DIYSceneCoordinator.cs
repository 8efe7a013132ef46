using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Screens;
using Game.Gallery;
using Game.Guided;
using Game.Places.Saving;
using Game.Post;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>The player's own scenes: begins, opens, names and deletes them, and shows them in their menu.</summary>
public sealed partial class DIYSceneCoordinator : Component
{
    private const string NamePlaceholder = "{name}";
    private const string UploadTitle = "Upload Scene";
    private const float MomentBeforeUpload = 0.5f;

    [Setup] private DIYScenesMenu? scenesMenu;
    [Setup] private FileStorage fileStorage = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private string defaultName = ""; // gets a number
    [Setup] private ConfirmOverlay deleteConfirmationOverlay = null!;
    [Setup] private TextTemplate? deleteConfirmationText;
    [Setup] private ConfirmOverlay? resetConfirmationOverlay;
    [Setup] private TextTemplate? resetConfirmationText;
    [Setup] private ConfirmOverlay? feedbackOverlay;
    [Setup] private ConfirmOverlay? uploadConfirmationOverlay;
    [Setup] private APIUIMessageData? messageData;
    [Setup] private IntroductionFTUE? uploadSceneTutorial;
    [Setup] private InteractionList onSceneSelected = new();
    [Setup] private InteractionList onSceneUploaded = new();

    private List<string> existingSceneNames = [];
    private string sceneToBeRenamed = "";

    protected override void OnStarted()
    {
        if (sceneNameToDisplayNameMap is null) ReadDisplayNameDataFromDisk();
        existingSceneNames = FindSavedScenes();
        Draw(existingSceneNames);
        DIYSceneDownloader.OnFinishedDownloadingSceneEvent += RefreshDiyScenesMenu;
    }

    protected override void OnDestroyed() => DIYSceneDownloader.OnFinishedDownloadingSceneEvent -= RefreshDiyScenesMenu;

    public void SetDIYScenesMenu(DIYScenesMenu? menu)
    {
        scenesMenu = menu;
        if (menu is not null) menu.uploadSceneTutorial = uploadSceneTutorial;
    }

    /// <summary>Who can't write yet takes the name that stands there.</summary>
    [Operation]
    public void CreateNewDiyScene()
    {
        List<string> taken = [.. existingSceneNames.Concat(scenesMenu?.PreMadeScenes ?? []).SelectMany(DIYSceneSerializer.FindNamesThatShare)];
        var number = 1;
        while (taken.Contains($"{defaultName} {number}", StringComparer.OrdinalIgnoreCase)) number++;
        enterNamePanel.Show(OnCreateNewScene, taken, defaultName.Length == 0 ? "" : $"{defaultName} {number}");
    }

    public void OnSelectScene(string sceneName)
    {
        CurrentDiySceneName = SaveNameOf(sceneName);
        MarkAsPlayed();
        onSceneSelected.InvokeAll();
        Caching.SerializeDownloadScenesData();
    }

    /// <summary>Gives a scene another name to be shown. Its files keep the first.</summary>
    public void RenameDIYScene(string sceneName)
    {
        sceneToBeRenamed = sceneName;
        var present = GetDIYSceneDisplayName(sceneName);
        enterNamePanel.Show(OnNameEntered, sceneNameToDisplayNameMap!.Values.Where(name => name != present), present);
    }

    public void OnDeletePressed(string sceneName) => AskBeforeDeleting(sceneName, null, () => DeleteOnlineScene(sceneName));

    /// <summary>Shows what would be gone.</summary>
    /// <param name="picture">Stands in for scenes in which nobody has played yet; belongs to the caller.</param>
    public void AskBeforeDeleting(string sceneName, Picture? picture, Action onConfirmed)
    {
        var name = GetDIYSceneDisplayName(sceneName);
        deleteConfirmationText?.Reset().Replace(NamePlaceholder, name);
        if (DIYSceneSerializer.GetThumbnailTexture(sceneName) is { } thumbnail)
        {
            TextureMemoryManager.Add(thumbnail, deleteConfirmationOverlay.Object);
            picture = thumbnail;
        }
        deleteConfirmationOverlay.Show(onConfirmed, title: name, displaySprite: picture, imageType: ConfirmOverlay.ImageType.Rectangle);
    }

    /// <summary>Puts a scene that came with the game back to its first state, after a question.</summary>
    public void OnResetPressed(string sceneName, Action onReset)
    {
        // The picnic is shown as a trip outdoors.
        var (saved, shown) = sceneName is "Picnic" or "Outdoor" ? ("Picnic", "Outdoor") : (sceneName, sceneName);
        resetConfirmationText?.Reset().Replace(NamePlaceholder, shown is "Birthday" or "Outdoor" ? shown : GetDIYSceneDisplayName(shown));
        resetConfirmationOverlay?.Show(() =>
        {
            DeleteSceneFile(saved);
            onReset.Raise();
            feedbackOverlay?.Show(feedbackOverlay.DismissOverlay);
        });
    }

    /// <param name="pictures">The small one first. Without a large one there is nothing to show in the gallery.</param>
    public void OnUploadScene(string sceneName, List<Picture> pictures, ObjectDataToUpload.ObjectUploadingState state)
    {
        if (!OnlineGalleryStateManager.IsOnlineGalleryActive || pictures.Count < 2 || messageData is null || uploadConfirmationOverlay is not { } question) return;
        scenesMenu.Alive()?.ShowUploadTutorialOnce();
        question.SetShouldNotDismissOverlay(true); // its progress is shown there
        question.Get<SlidesCreator>()?.Add(pictures.Skip(1));
        question.Show(() =>
        {
            (CurrentDiySceneName, CurrentDiySceneSprites) = (SaveNameOf(sceneName), pictures);
            onSceneUploaded.InvokeAll();
        }, messageData.AskToGive(GetDIYSceneDisplayName(sceneName), isKnown: state == ObjectDataToUpload.ObjectUploadingState.update), pictures[1], UploadTitle, imageType: ConfirmOverlay.ImageType.Rectangle);
        scenesMenu.Alive()?.OnUploadConfirmOverlayShown();
    }

    /// <summary>A scene has come from the gallery.</summary>
    public void RefreshDiyScenesMenu(string saveName)
    {
        var sceneName = SceneNameOf(saveName);
        SetDisplayName(sceneName, sceneName);
        existingSceneNames.Add(sceneName);
        Draw([sceneName]);
    }

    /// <summary>Deletes a scene, and what is known of it in the gallery. One that came from there can be fetched again.</summary>
    public void DeleteOnlineScene(string sceneName)
    {
        DeleteSceneFile(sceneName);
        UploadedObjectLibrary.DeleteFromLibrary(SaveNameOf(sceneName), isScene: true);
        BGRandomizer.Forget(SaveNameOf(sceneName));
        existingSceneNames.Remove(sceneName);
        scenesMenu.Alive()?.RemoveScene(sceneName);
    }

    public void DeleteSceneFile(string name) => fileStorage.DeletePrimaryDataFile(name.StartsWith(DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal) ? name : SaveNameOf(name));

    /// <summary>Offers the scene that was played in last to the gallery.</summary>
    [Operation]
    public void LogCurrentSceneName()
    {
        StartRoutine(OfferCurrentScene());

        IEnumerator<Wait> OfferCurrentScene()
        {
            yield return Wait.Seconds(MomentBeforeUpload);
            scenesMenu.Alive()?.ForceUpload(CurrentDiySceneName);
        }
    }

    /// <summary>All scenes that have been saved, the one played last first. Houses stand on the map.</summary>
    internal static List<string> FindSavedScenes() =>
    [
        .. DataFile.FilesIn(DataFolder.Path).Where(static file => file.EndsWith(DIY_SCENE_NAME_SUFFIX, StringComparison.Ordinal))
            .OrderByDescending(LastPlayed)
            .Select(static file => System.IO.Path.GetFileName(file)[..^DIY_SCENE_NAME_SUFFIX.Length])
            .Where(static name => name.StartsWith(DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal) && !name.StartsWith(DIY_HOUSE_SCENE_NAME_PREFIX, StringComparison.Ordinal))
            .Select(static name => name[DIY_SCENE_NAME_PREFIX.Length..]),
    ];

    /// <summary>What a full disk hasn't taken yet was played just now.</summary>
    private static DateTime LastPlayed(string file) => File.Exists(file) ? File.GetLastAccessTimeUtc(file) : DateTime.MaxValue;

    /// <summary>Many disks don't note by themselves when a file was read.</summary>
    private static void MarkAsPlayed()
    {
        var file = new FileInfo(DataFolder.Resolve($"{CurrentDiySceneName}{DIY_SCENE_NAME_SUFFIX}"));
        if (file.Exists) file.LastAccessTimeUtc = DateTime.UtcNow;
    }

    private void Draw(IEnumerable<string> sceneNames) =>
        scenesMenu.Alive()?.Draw(this, [.. sceneNames], OnSelectScene, CreateNewDiyScene, OnDeletePressed, OnUploadScene, RenameDIYScene);

    private void OnCreateNewScene(string sceneName)
    {
        AnnounceCreated(sceneName);
        SetDisplayName(sceneName, sceneName);
        OnSelectScene(sceneName);
    }

    private void OnNameEntered(string displayName)
    {
        if (displayName == GetDIYSceneDisplayName(sceneToBeRenamed)) return;
        SetDisplayName(sceneToBeRenamed, displayName);
        scenesMenu.Alive()?.RenameDIYSceneButton(sceneToBeRenamed, displayName);
    }
}
