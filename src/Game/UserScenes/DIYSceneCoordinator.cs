using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Screens;
using Game.Gallery;
using Game.GalleryClient;
using Game.Guided;
using Game.Places.Saving;
using Trellum.UI;

namespace Game.UserScenes;

/// <summary>Creates, opens, renames and deletes the player's own scenes, and lists them in their menu.</summary>
public sealed partial class DIYSceneCoordinator : Component
{
    private const string NamePlaceholder = "{name}";
    private const string UploadTitle = "Upload Scene";
    private const float UploadDelay = 0.5f;

    [Setup] private DIYScenesMenu? scenesMenu;
    [Setup] private FileStorage fileStorage = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private string defaultName = ""; // followed by a number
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

    /// <summary>Asks for the name of a new scene. An unused name is filled in for players who can't write yet.</summary>
    [Operation]
    public void CreateNewDiyScene()
    {
        List<string> taken =
            [.. existingSceneNames.Concat(scenesMenu?.PreMadeScenes ?? []).SelectMany(DIYSceneSerializer.FindNamesSharingPictures)];
        var number = 1;
        while (taken.Contains($"{defaultName} {number}", StringComparer.OrdinalIgnoreCase)) number++;
        enterNamePanel.Show(OnCreateNewScene, taken, defaultName.Length == 0 ? "" : $"{defaultName} {number}");
    }

    public void OnSelectScene(string sceneName)
    {
        CurrentDiySceneName = GetSaveName(sceneName);
        MarkAsPlayed();
        onSceneSelected.InvokeAll();
        Caching.SerializeDownloadScenesData();
    }

    /// <summary>Asks for a new display name for a scene. Its files keep their names.</summary>
    public void RenameDIYScene(string sceneName)
    {
        sceneToBeRenamed = sceneName;
        var currentName = GetDIYSceneDisplayName(sceneName);
        enterNamePanel.Show(OnNameEntered, sceneNameToDisplayNameMap!.Values.Where(name => name != currentName), currentName);
    }

    public void OnDeletePressed(string sceneName) => ConfirmDeletion(sceneName, null, () => DeleteOnlineScene(sceneName));

    /// <summary>Asks whether to delete a scene, and shows its name and picture.</summary>
    /// <param name="picture">Shown if the scene has no thumbnail yet. The caller has to release it.</param>
    public void ConfirmDeletion(string sceneName, Picture? picture, Action onConfirmed)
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

    /// <summary>Asks whether to reset a scene that came with the game, and resets it if the player agrees.</summary>
    public void OnResetPressed(string sceneName, Action onReset)
    {
        // The scene "Picnic" is displayed as "Outdoor".
        var (savedName, shownName) = sceneName is "Picnic" or "Outdoor" ? ("Picnic", "Outdoor") : (sceneName, sceneName);
        resetConfirmationText?.Reset()
            .Replace(NamePlaceholder, shownName is "Birthday" or "Outdoor" ? shownName : GetDIYSceneDisplayName(shownName));
        resetConfirmationOverlay?.Show(() =>
        {
            DeleteSceneFile(savedName);
            onReset.Raise();
            feedbackOverlay?.Show(feedbackOverlay.DismissOverlay);
        });
    }

    /// <param name="pictures">The thumbnail first, then the large pictures. Without a large one, the scene can't be uploaded.</param>
    public void OnUploadScene(string sceneName, List<Picture> pictures, ObjectDataToUpload.ObjectUploadingState state)
    {
        if (!OnlineGalleryStateManager.IsOnlineGalleryActive || pictures.Count < 2 || messageData is null
            || uploadConfirmationOverlay is not { } question)
            return;
        scenesMenu.Alive()?.ShowUploadTutorialOnce();
        question.SetShouldNotDismissOverlay(true); // it shows the progress of the upload
        question.Get<SlidesCreator>()?.Add(pictures.Skip(1));
        var isKnown = state == ObjectDataToUpload.ObjectUploadingState.update;
        question.Show(
            Upload, messageData.GetUploadQuestion(GetDIYSceneDisplayName(sceneName), isKnown), pictures[1], UploadTitle,
            imageType: ConfirmOverlay.ImageType.Rectangle);
        scenesMenu.Alive()?.OnUploadConfirmOverlayShown();

        void Upload()
        {
            CurrentDiySceneName = GetSaveName(sceneName);
            CurrentDiySceneSprites = pictures;
            onSceneUploaded.InvokeAll();
        }
    }

    /// <summary>Registers a scene that was downloaded from the gallery.</summary>
    public void RefreshDiyScenesMenu(string saveName)
    {
        var sceneName = GetSceneName(saveName);
        SetDisplayName(sceneName, sceneName);
        existingSceneNames.Add(sceneName);
        Draw([sceneName]);
    }

    /// <summary>Deletes a scene and its gallery record. If it came from the gallery, it can be downloaded again.</summary>
    public void DeleteOnlineScene(string sceneName)
    {
        DeleteSceneFile(sceneName);
        UploadedObjectLibrary.DeleteFromLibrary(GetSaveName(sceneName), isScene: true);
        BGRandomizer.ClearShownFlag(GetSaveName(sceneName));
        existingSceneNames.Remove(sceneName);
        scenesMenu.Alive()?.RemoveScene(sceneName);
    }

    public void DeleteSceneFile(string name) =>
        fileStorage.DeletePrimaryDataFile(name.StartsWith(DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal) ? name : GetSaveName(name));

    /// <summary>Asks whether to upload the scene that was played last.</summary>
    [Operation]
    public void LogCurrentSceneName()
    {
        StartRoutine(OfferCurrentScene());

        IEnumerator<Wait> OfferCurrentScene()
        {
            yield return Wait.Seconds(UploadDelay);
            scenesMenu.Alive()?.ForceUpload(CurrentDiySceneName);
        }
    }

    /// <summary>Returns the names of all saved scenes except houses, which the map shows. The one played last comes first.</summary>
    internal static List<string> FindSavedScenes() =>
    [
        .. DataFile.FilesIn(DataFolder.Path).Where(static file => file.EndsWith(DIY_SCENE_NAME_SUFFIX, StringComparison.Ordinal))
            .OrderByDescending(GetLastPlayed)
            .Select(static file => System.IO.Path.GetFileName(file)[..^DIY_SCENE_NAME_SUFFIX.Length])
            .Where(static name => name.StartsWith(DIY_SCENE_NAME_PREFIX, StringComparison.Ordinal)
                && !name.StartsWith(DIY_HOUSE_SCENE_NAME_PREFIX, StringComparison.Ordinal))
            .Select(static name => name[DIY_SCENE_NAME_PREFIX.Length..]),
    ];

    /// <summary>Returns when a scene was last played. Without a file, because the disk is full, it counts as the latest one.</summary>
    private static DateTime GetLastPlayed(string file) => File.Exists(file) ? File.GetLastAccessTimeUtc(file) : DateTime.MaxValue;

    /// <summary>Sets the file's access time, which many file systems don't update when a file is read.</summary>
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
