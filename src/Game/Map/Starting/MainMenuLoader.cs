using Engine;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Services;
using Game.Characters;
using Game.GalleryClient;
using Game.Kitchen.Collections;
using Game.Kitchen.Recipes;
using Game.Picker;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.Map.Starting;

/// <summary>Initialises the game while the menu's loading screen is visible. Then shows the menu, or follows a waiting link.</summary>
public sealed class MainMenuLoader : Component
{
    [Setup] private RecipeBook? recipeBook;
    [Setup] private LoadingScreen? loadingScreen;
    [Setup] private UnlockedCollectionsItemList? unlockedCollectionsItemList;
    [Setup] private CharInteractionsMap? characterInteractions;
    [Setup] private SceneToPremadeObjectsList? sceneToPremadeObjectsList;
    [Setup] private InteractionList onLoaded = new();

    protected override void OnCreated()
    {
        loadingScreen?.Object.Active = true;
        StartRoutine(LoadGame());
    }

    protected override void OnDestroyed() => RemoteScenesInitializer.OnLoadedEvent -= FollowLink;

    [Operation]
    public void HideLoadingScreen()
    {
        loadingScreen.Alive()?.AnimateHide();
        AndroidPerformanceTunerManager.Instance?.OnSceneLoaded();
        onLoaded.InvokeAll();
    }

    private IEnumerator<Wait> LoadGame()
    {
        ObjectPicker.CharacterInstance?.Disable();
        ObjectPicker.ObjectInstance?.Disable();
        UploadedObjectLibrary.Initialize();
        yield return Wait.Frame;
        recipeBook?.InitializeRecipes();
        yield return Wait.Frame;
        if (recipeBook is not null) unlockedCollectionsItemList?.Initialize(recipeBook);
        yield return Wait.Frame;
        characterInteractions?.Initialize();
        yield return Wait.Frame;
        DIYObjectLibrary.Instance?.Initialize();
        sceneToPremadeObjectsList?.Initialize();
        yield return Wait.Frame;
        yield return Wait.Frame;
        RemoteScenesInitializer.MarkReadyToInitialize();
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Initialized)
            RemoteScenesInitializer.remoteScenesData?.Initialize();
        yield return Wait.Frame;
        if (ProcessDeepLinkManager.Instance is not { IsDeepLinkActive: true }) HideLoadingScreen();
        else if (IsSceneListLoading) RemoteScenesInitializer.OnLoadedEvent += FollowLink;
        else FollowLink();
    }

    private static bool IsSceneListLoading =>
        RemoteScenesInitializer.Instance is not null
            && RemoteScenesInitializer.state is (RemoteScenesInitializer.State.Uninitialized or RemoteScenesInitializer.State.Initializing);

    /// <summary>Whether a place is part of the game. Even if it is in the downloaded scene list as well, it needs no download.</summary>
    private static bool IsBundled(string sceneName) =>
        RemoteScenesInitializer.Instance?.OfflineScenes.Any(scene => scene.sceneName == sceneName) == true;

    /// <summary>
    /// Follows the waiting link, after downloading its place if necessary.
    /// If the scene can't be loaded, the navigator hides the loading screen.
    /// </summary>
    private void FollowLink()
    {
        RemoteScenesInitializer.OnLoadedEvent -= FollowLink;
        // Otherwise the map would open the gallery after a link out of a shared house.
        PreviousSceneContext.ClearGalleryFlag();
        PreviousSceneContext.SetCurrentType(PreviousSceneType.PreviousSceneTypes.Map);
        var hasFailed = RemoteScenesInitializer.state == RemoteScenesInitializer.State.Error;
        if (hasFailed) Log.Info("Hide Loading Screen 1");
        if (hasFailed || ProcessDeepLinkManager.Instance is not { } links) HideLoadingScreen();
        else if (RemoteScenesInitializer.remoteScenesData is { } places && places.IsRemoteScene(links.SceneName)
            && !IsBundled(links.SceneName))
        {
            places.LoadScene(links.SceneName, links.LoadDeepLinkedScene, () =>
            {
                links.ForgetLink();
                HideLoadingScreen();
            });
        }
        else links.LoadDeepLinkedScene();
    }
}
