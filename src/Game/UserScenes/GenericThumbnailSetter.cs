using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;

namespace Game.UserScenes;

/// <summary>Shows the newest picture of one of the player's own scenes, if there is one.</summary>
public sealed class GenericThumbnailSetter : Component
{
    [Setup] private string thumbnailDirectory = "SavedPictures";
    [Setup] private string sceneName = "";
    [Setup] private Image targetImage = null!;

    protected override void OnCreated()
    {
        if (SerDes.DeserializeImage($"{thumbnailDirectory}/diy_{sceneName}.png") is not { } picture) return;
        TextureMemoryManager.Add(picture, Object);
        targetImage.Picture = picture;
    }

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object);
}
