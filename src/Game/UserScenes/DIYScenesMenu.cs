/*
 * Lists the player's saved scenes in a scrolling menu, next to fixed cards for the scenes that
 * came with the game. Draw copies a template tile for names that have none yet and hands it to the
 * ScrollViewCuller, which from then on decides when the tile is visible and its picture loaded.
 * The map from scene name to tile is the shared state: renaming, removing and forced uploads find
 * their tile through it. Scrolling calls ResetButtons and then OnDragEnded, which switch the look
 * of tiles and cards together.
 */
using Engine.Animation;
using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Game.App.Storing;
using Game.GalleryClient;
using Game.Guided;
using static Game.GalleryClient.ObjectDataToUpload;

namespace Game.UserScenes;

/// <summary>Shows the player's own scenes as tiles, the one played last first. Scenes that came with the game have cards instead.</summary>
[NotForPacks]
public sealed partial class DIYScenesMenu : Trellum.UI.Overlay
{
    [Setup] private Button addSceneButton = null!;
    [Setup] private SceneObject? sceneAddSprite;
    /// <summary>
    /// The template that Draw copies. It isn't in the map itself, so it gets no callbacks and no
    /// name from here.
    /// </summary>
    [Setup] private DIYSceneMenuButton sceneMenuButton = null!;
    [Setup] private SceneObject parent = null!;
    [Setup] private List<TutorialSceneData> preMadeDiyScenesData = [];
    [Setup] private List<Animator> tutorialSceneAnimators = [];

    /// <summary>
    /// The keys are scene names as passed to Draw, not save names or display names. A changed
    /// display name therefore leaves the key alone.
    /// </summary>
    private readonly Dictionary<string, DIYSceneMenuButton> nameToButtonMap = [];
    /// <summary>
    /// Null until the first Draw, and possibly destroyed later, which is why it is read through
    /// Alive.
    /// </summary>
    private DIYSceneCoordinator? diySceneCoordinator;
    private Action? onAddCallback;
    private ScrollViewCuller scrollViewCuller = null!;
    /// <summary>
    /// True from the first ResetButtons of a scroll until OnDragEnded.
    /// </summary>
    private bool buttonsReset;

    /// <summary>The names of the scenes that came with the game.</summary>
    public IEnumerable<string> PreMadeScenes => preMadeDiyScenesData.Select(static scene => scene.sceneName);

    protected override void OnCreated()
    {
        base.OnCreated();
        // Inactive objects are searched too. Failing here names the faulty object at once, instead
        // of a null reference when Draw adds its first tile.
        scrollViewCuller = Object.FindBelow<ScrollViewCuller>(inactiveToo: true)
            ?? throw new InvalidOperationException($"{Path} has no ScrollViewCuller below it");
        addSceneButton.OnClick += AddNewScene;
        sceneAddSprite?.Active = true;
        foreach (var scene in preMadeDiyScenesData)
            if (scene.resetButton is not null)
            {
                // The coordinator is looked up at the click, not now, since Draw sets it later. A
                // click before that does nothing. The tutorials are passed as an action, so they
                // restart only if the coordinator runs it.
                scene.resetButton.OnClick += () => diySceneCoordinator.Alive()?.OnResetPressed(
                    scene.sceneName, () => scene.tutorials.ForEach(RestartTutorial));
            }
    }

    protected override void OnDestroyed()
    {
        addSceneButton.OnClick -= AddNewScene;
        // Needed if the menu goes away while the upload tutorial is still running, since the event
        // is static and would otherwise call a destroyed menu.
        TutorialHandler.OnTutorialEndedEvent -= FinishUploadTutorial;
    }

    /// <summary>Adds tiles for scenes that have none yet.</summary>
    public void Draw(
        DIYSceneCoordinator coordinator, IEnumerable<string> sceneNames, Action<string> onSelected, Action onAdd, Action<string> onDelete,
        Action<string, List<Picture>, ObjectUploadingState> onUpload, Action<string> onRename)
    {
        // The coordinator and the add callback are replaced on each call. Tiles that already exist
        // are skipped below and keep the callbacks they were first drawn with.
        diySceneCoordinator = coordinator;
        onAddCallback = onAdd;
        foreach (var name in sceneNames)
        {
            // Three kinds of names get no tile: those that have one, those shown as cards, and
            // downloaded scenes, which are looked up by save name. Thanks to the first check, Draw
            // can be called again with the full list and adds only what is new.
            if (nameToButtonMap.ContainsKey(name) || PreMadeScenes.Contains(name)
                || UploadedObjectLibrary.CheckIsDownloadedForDIYScenesMenu(DIYSceneCoordinator.GetSaveName(name)))
                continue;
            // The copy goes into the map at once, so a name that occurs twice in the list still
            // gets one tile.
            var tile = nameToButtonMap[name] = sceneMenuButton.Object.Copy(parent).Get<DIYSceneMenuButton>()!;
            tile.Draw(name, onSelected, onDelete, onUpload, onRename);
            // The tile loads its picture only when the culler shows it, so without this step it
            // would stay without one.
            scrollViewCuller.Add(tile);
        }
    }

    public void RemoveScene(string sceneName)
    {
        // Done before the lookup, so the pictures are deleted even if the scene has no tile here.
        DIYSceneSerializer.RemoveSceneImages(sceneName);
        if (!nameToButtonMap.Remove(sceneName, out var tile)) return;
        // Taken out of the culler before it is switched off, so that scrolling can't show it
        // again. The name is free in the map by now, so a later Draw can make a new tile for it.
        scrollViewCuller.Remove(tile);
        tile.Object.Active = false;
    }

    /// <summary>
    /// The first name finds the tile and the second is only displayed. An unknown name is ignored.
    /// </summary>
    public void RenameDIYSceneButton(string sceneName, string displayName) =>
        nameToButtonMap.GetValueOrDefault(sceneName)?.UpdateDIYSceneName(displayName);

    /// <param name="saveName">The save name of the scene.</param>
    public void ForceUpload(string saveName) =>
        nameToButtonMap.GetValueOrDefault(saveName.Split('_').ElementAtOrDefault(1) ?? "")?.ForceUpload();

    /// <summary>Shows all tiles as not pressed, while the list is being scrolled.</summary>
    [Operation]
    public void ResetButtons()
    {
        // Scrolling can call this many times in a row. Only the first call goes through the tiles,
        // and OnDragEnded makes the next one count again.
        if (buttonsReset) return;
        buttonsReset = true;
        foreach (var tile in nameToButtonMap.Values) tile.ResetButtonAnimations();
        foreach (var card in tutorialSceneAnimators) card.ShowReleased();
    }

    [Operation]
    public void OnDragEnded()
    {
        // Without this, the next scroll would leave the tiles looking pressed.
        buttonsReset = false;
        foreach (var tile in nameToButtonMap.Values) tile.ReturnToNormal();
        foreach (var card in tutorialSceneAnimators) card.ReturnToNormal();
    }

    private static void RestartTutorial(TutorialManager.Tutorials tutorial)
    {
        TutorialSerializer.ResetTutorial(tutorial);
        // The bunting tutorial also depends on two stored settings about the first and second
        // piece placed. They have to go too, or the restarted tutorial would find them as they
        // were left.
        if (tutorial != TutorialManager.Tutorials.Bunting) return;
        Settings.Delete(StorageKeys.PLACED_FIRST_BUNTING);
        Settings.Delete(StorageKeys.PLACED_SECOND_BUNTING);
    }

    private void AddNewScene() => onAddCallback.Raise();

    /// <summary>A scene that came with the game, and the tutorials that start again when it is reset.</summary>
    public sealed class TutorialSceneData
    {
        /// <summary>
        /// Has to equal the name passed to Draw exactly. Otherwise the scene appears both as a card
        /// and as a tile.
        /// </summary>
        [Setup] public string sceneName { get; set; } = "";
        /// <summary>
        /// May be null, for a card that can't be reset.
        /// </summary>
        [Setup] public Button? resetButton { get; set; }
        [Setup] public List<TutorialManager.Tutorials> tutorials { get; set; } = [];
    }
}
