using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;

namespace Game.Post;

/// <summary>The gallery as it lies over a place. The back key closes it.</summary>
public sealed class OnlineGallerySceneNavigator : Component, IDialog
{
    [Setup] private SceneNavigator wayBack = null!; // for a gallery that lies over nothing

    /// <summary>The gallery is there.</summary>
    public static event Action? OnLoadedEvent;

    /// <summary>It is about to go.</summary>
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
        if (Object.Scene == Scenes.Active) wayBack.LoadNextScene();
        else UnloadScene(Object.Scene!.Name);
    }

    /// <summary>Takes an added scene away at the end of the frame.</summary>
    public void UnloadScene(string sceneName)
    {
        if (Scenes.Live.FirstOrDefault(scene => scene.Name == sceneName && scene != Scenes.Active) is not { } gallery) return;
        Scenes.Unload(gallery);
        OnUnloadEvent.Raise();
    }
}
