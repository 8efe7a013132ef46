using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Storing;

namespace Game.UserScenes;

/// <summary>Shows the newest picture of one of the player's own scenes, as long as there is one.</summary>
public sealed class GenericThumbnailSetter : Component
{
    [Setup] private string thumbnailDirectory = "SavedPictures";
    [Setup] private string sceneName = "";
    [Setup] private Image targetImage = null!;

    private Picture? usualPicture;

    protected override void OnCreated()
    {
        usualPicture = targetImage.Picture;
        DIYSceneSerializer.OnSceneImagesRemovedEvent += ShowUsualPicture;
        if (SerDes.DeserializeImage($"{thumbnailDirectory}/diy_{sceneName}.png") is not { } picture) return;
        TextureMemoryManager.Add(picture, Object);
        targetImage.Picture = picture;
    }

    protected override void OnDestroyed()
    {
        DIYSceneSerializer.OnSceneImagesRemovedEvent -= ShowUsualPicture;
        TextureMemoryManager.ReleaseAllAsync(Object);
    }

    private void ShowUsualPicture(string scene)
    {
        if (scene != sceneName) return;
        targetImage.Picture = usualPicture;
        TextureMemoryManager.ReleaseAllAsync(Object);
    }
}
