using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Gallery;

/// <summary>The gallery as it lies over a place. Nobody plays there meanwhile, so the place is drawn once, as a picture; the back key closes the gallery.</summary>
public sealed class OnlineGallerySceneNavigator : Component, IDialog
{
    [Setup] private Image backdrop = null!;

    private Picture? place;

    /// <summary>The gallery is there.</summary>
    public static event Action? OnLoadedEvent;

    /// <summary>It is about to go.</summary>
    public static event Action? OnUnloadEvent;

    bool IDialog.IsOpen => true;

    protected override void OnEnabled()
    {
        var canvas = Get<Canvas>()!;
        canvas.Enabled = false;
        backdrop.Picture = place = Camera.Main?.Capture((int)Screen.Size.X, (int)Screen.Size.Y);
        canvas.Enabled = true;
        Foreground.Take(this, coversWorld: true);
        OnLoadedEvent.Raise();
    }

    protected override void OnDestroyed() => place?.Destroy();

    [Operation]
    public void Close() => UnloadScene(Object.Scene!.Name);

    /// <summary>Takes an added scene away at the end of the frame.</summary>
    public void UnloadScene(string sceneName)
    {
        if (Scenes.Live.FirstOrDefault(scene => scene.Name == sceneName && scene != Scenes.Active) is not { } gallery) return;
        Scenes.Unload(gallery);
        OnUnloadEvent.Raise();
    }
}
