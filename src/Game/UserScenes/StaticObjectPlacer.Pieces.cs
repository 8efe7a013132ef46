using Engine.Objects;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.UserScenes;

// Remembers the original position of each piece, and the order of stickers that overlap.
public sealed partial class StaticObjectPlacer
{
    [Setup] private float stickersBack = 10;
    [Setup] private float stickersFront = 5;
    [Setup] private float selectedFurnitureZ = -4.5f;

    private readonly Dictionary<SceneObject, TransformData> diyObjectTransformDataMap = [];
    private readonly List<DIYStaticObject> stickers = []; // from back to front
    private List<SceneObject> addedObjects = [];
    private List<SceneObject> deletedObjects = [];

    /// <summary>Makes the present arrangement the one that <see cref="ResetScene"/> returns to.</summary>
    [Operation]
    public void SaveSceneTransforms()
    {
        foreach (var thing in diyObjectTransformDataMap.Keys.ToArray())
            if (!thing.IsDestroyed) diyObjectTransformDataMap[thing] = GetTransform(thing);
        addedObjects = [];
        deletedObjects = [];
    }

    [Operation]
    public void ResetSceneTransforms()
    {
        foreach (var (thing, original) in diyObjectTransformDataMap)
        {
            if (thing.IsDestroyed) continue;
            var itemsOnFurniture = new ItemsOnFurniture(thing);
            thing.Position = original.position;
            thing.LocalScale = original.scale;
            thing.Angle = Rotation.AngleOf(original.rotation);
            itemsOnFurniture.FollowFurniture();
        }
    }

    /// <summary>Undoes all changes: pieces that were moved or deleted return, and new ones are removed.</summary>
    [Operation]
    public void ResetScene()
    {
        if (CurrentObject is { } piece && addedObjects.Contains(piece.Object)) End();
        ResetSceneTransforms();
        foreach (var thing in deletedObjects)
        {
            if (thing.IsDestroyed) continue;
            thing.Active = true;
            thing.Get<Draggable>()?.Fall();
        }
        foreach (var thing in addedObjects)
        {
            diyObjectTransformDataMap.Remove(thing);
            if (!thing.IsDestroyed) HeldItems.DropAll(thing);
            thing.Destroy();
        }
        addedObjects = [];
        deletedObjects = [];
        hasChanges = false;
    }

    private void SubscribeToPieces()
    {
        DIYObject.OnDiyObjectEnabledEvent += Register;
        DIYObject.OnDiyObjectDisabledEvent += Unregister;
        DIYObject.OnDiyObjectDestroyedEvent += RemoveTransform;
        GameLogic.onLoadedEvent += OnSceneLoaded;
    }

    private void UnsubscribeFromPieces()
    {
        DIYObject.OnDiyObjectEnabledEvent -= Register;
        DIYObject.OnDiyObjectDisabledEvent -= Unregister;
        DIYObject.OnDiyObjectDestroyedEvent -= RemoveTransform;
        GameLogic.onLoadedEvent -= OnSceneLoaded;
    }

    private void Register(DIYObject thing)
    {
        if (thing is not DIYStaticObject piece) return;
        diyObjectTransformDataMap[piece.Object] = GetTransform(piece.Object);
        if (piece.Type != DiyObjectType.StaticBG) return;
        stickers.Add(piece);
        SortStickers();
    }

    private void SortStickers() => stickers.Sort(static (one, other) => other.ZPosition.CompareTo(one.ZPosition));

    private void Unregister(DIYObject thing)
    {
        if (thing is DIYStaticObject piece) stickers.Remove(piece);
    }

    private void RemoveTransform(DIYObject thing) => diyObjectTransformDataMap.Remove(thing.Object);

    private void OnSceneLoaded()
    {
        GameLogic.onLoadedEvent -= OnSceneLoaded;
        // Only now are the items on the furniture loaded, so that they move with it.
        foreach (var piece in diyObjectTransformDataMap.Keys.ToArray()) piece.Alive()?.Get<DIYStaticObject>()?.RaiseIntoScene();
        SaveSceneTransforms();
        SortStickers(); // the depth of saved stickers is set after they were registered
        UpdateStickerDepths();
    }

    private void BringToFront(DIYStaticObject sticker)
    {
        stickers.Remove(sticker);
        stickers.Add(sticker);
        UpdateStickerDepths();
    }

    private void UpdateStickerDepths()
    {
        for (var i = 0; i < stickers.Count; i++) stickers[i].ZPosition = stickersBack + i * (stickersFront - stickersBack) / stickers.Count;
    }

    private static TransformData GetTransform(SceneObject thing) => new(thing.Position, Rotation.By(thing.Angle), thing.LocalScale);
}
