using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;

namespace Game.GalleryClient;

/// <summary>The gallery's scene, which is shown on top of a place. The back key closes it.</summary>
public sealed class OnlineGallerySceneNavigator : Component, IDialog
{
    [Setup] private SceneNavigator fallbackNavigator = null!; // used if there is no place below the gallery

    /// <summary>Raised when the gallery has opened.</summary>
    public static event Action? OnLoadedEvent;

    /// <summary>Raised when the gallery is about to close.</summary>
    public static event Action? OnUnloadEvent;

    bool IDialog.IsOpen => true;

    protected override void OnEnabled()
    {
        Foreground.Take(this, coversWorld: true);
        OnLoadedEvent.Raise();
    }

    [Operation]
    public void Close()
    {
        if (Object.Scene == Scenes.Active) fallbackNavigator.LoadNextScene();
        else UnloadScene(Object.Scene!.Name);
    }

    /// <summary>Unloads an additional scene at the end of the frame.</summary>
    public void UnloadScene(string sceneName)
    {
        if (Scenes.Live.FirstOrDefault(scene => scene.Name == sceneName && scene != Scenes.Active) is not { } gallery) return;
        Scenes.Unload(gallery);
        OnUnloadEvent.Raise();
    }
}
