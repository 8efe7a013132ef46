using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;
using Game.Kitchen.FullScreen;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.ToyCamera;

/// <summary>A print that shows its photo, also full screen. Its file is deleted when the player throws the print away.</summary>
public sealed class PolaroidCreator : Component
{
    [Setup] private Sprite targetSpriteRenderer = null!;

    private Picture? polaroidTextureRef;
    private Destroyable? destroyable;

    /// <summary>Whether the photo isn't uploaded.</summary>
    public bool IsPrivate => Get<DIYObject>()!.FileNames.Any(PolaroidSerializer.IsPrivate);

    /// <summary>Whether the photo is visible. Otherwise it is black, as if it weren't developed yet.</summary>
    public bool IsPhotoVisible
    {
        get => targetSpriteRenderer.Tint != Color.Black;
        set => targetSpriteRenderer.Tint = value ? Color.White : Color.Black;
    }

    protected override void OnCreated()
    {
        destroyable = Get<Destroyable>();
        destroyable?.onDestroyedEvent += Delete;
    }

    protected override void OnDestroyed() => destroyable?.onDestroyedEvent -= Delete;

    public void CreateInstance(Picture photo)
    {
        polaroidTextureRef = photo;
        targetSpriteRenderer.Object.GetOrAddComponent<SpriteAutoRescale>().UpdateSprite(photo);
        TextureMemoryManager.Add(photo, Object);
    }

    /// <summary>Passes the photo to the full-screen view that is about to be shown.</summary>
    [Operation]
    public void SetupFullScreenInteraction()
    {
        if (polaroidTextureRef is not null)
            Get<FullScreenTrigger>()?.SpawnedInteraction?.Get<PolaroidFullScreenController>()?.Setup(polaroidTextureRef);
    }

    private void Delete() => Get<DIYObject>()?.Delete();
}
