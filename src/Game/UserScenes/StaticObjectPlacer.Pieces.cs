/*
 * Tracks the movable pieces of an own scene so that changes can be undone, and keeps overlapping
 * stickers in order of depth. Events of the pieces fill and empty a map of transforms and the
 * sticker list, while two more lists hold what was added or deleted since the last save. Once the
 * scene is loaded, the arrangement is saved as the state to return to. A reset moves pieces back,
 * reactivates deleted ones and destroys added ones.
 */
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
        foreach (var sceneObject in diyObjectTransformDataMap.Keys.ToArray())
            if (!sceneObject.IsDestroyed) diyObjectTransformDataMap[sceneObject] = GetTransform(sceneObject);
        // From here on, a reset neither brings back pieces deleted earlier nor removes those added
        // earlier.
        addedObjects = [];
        deletedObjects = [];
    }

    [Operation]
    public void ResetSceneTransforms()
    {
        foreach (var (sceneObject, original) in diyObjectTransformDataMap)
        {
            if (sceneObject.IsDestroyed) continue;
            // Created before the piece moves; the items follow only once position, scale and angle
            // are all set.
            var itemsOnFurniture = new ItemsOnFurniture(sceneObject);
            sceneObject.Position = original.position;
            sceneObject.LocalScale = original.scale;
            sceneObject.Angle = Rotation.GetAngle(original.rotation);
            itemsOnFurniture.FollowFurniture();
        }
    }

    /// <summary>Undoes all changes: pieces that were moved or deleted return, and new ones are removed.</summary>
    [Operation]
    public void ResetScene()
    {
        // Deselects an added piece first, because it is about to be destroyed.
        if (CurrentObject is { } piece && addedObjects.Contains(piece.Object)) End();
        // Must come before the deleted pieces are activated: Register overwrites the remembered
        // transform with the present one when a piece is enabled.
        ResetSceneTransforms();
        foreach (var sceneObject in deletedObjects)
        {
            if (sceneObject.IsDestroyed) continue;
            sceneObject.Active = true;
            sceneObject.Get<Draggable>()?.Fall();
        }
        foreach (var sceneObject in addedObjects)
        {
            diyObjectTransformDataMap.Remove(sceneObject);
            if (!sceneObject.IsDestroyed) HeldItems.DropAll(sceneObject);
            sceneObject.Destroy();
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

    /// <summary>
    /// The events are static, so without this they would go on calling a destroyed placer.
    /// </summary>
    private void UnsubscribeFromPieces()
    {
        DIYObject.OnDiyObjectEnabledEvent -= Register;
        DIYObject.OnDiyObjectDisabledEvent -= Unregister;
        DIYObject.OnDiyObjectDestroyedEvent -= RemoveTransform;
        GameLogic.onLoadedEvent -= OnSceneLoaded;
    }

    private void Register(DIYObject diyObject)
    {
        if (diyObject is not DIYStaticObject piece) return;
        diyObjectTransformDataMap[piece.Object] = GetTransform(piece.Object);
        if (piece.Type != DiyObjectType.StaticBG) return;
        stickers.Add(piece);
        SortStickers();
    }

    /// <summary>
    /// Sorts by descending depth, so a sticker at 10 comes before one at 5 and counts as further
    /// back.
    /// </summary>
    private void SortStickers() => stickers.Sort(static (one, other) => other.ZPosition.CompareTo(one.ZPosition));

    /// <summary>
    /// The transform stays in the map, since a piece that is merely inactive can still return in a
    /// reset.
    /// </summary>
    private void Unregister(DIYObject diyObject)
    {
        if (diyObject is DIYStaticObject piece) stickers.Remove(piece);
    }

    private void RemoveTransform(DIYObject diyObject) => diyObjectTransformDataMap.Remove(diyObject.Object);

    private void OnSceneLoaded()
    {
        // Runs for one load only.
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
        // Spreads the depths evenly and stops short of stickersFront: with 10, 5 and four
        // stickers, they are 10, 8.75, 7.5 and 6.25.
        for (var i = 0; i < stickers.Count; i++) stickers[i].ZPosition = stickersBack + i * (stickersFront - stickersBack) / stickers.Count;
    }

    private static TransformData GetTransform(SceneObject sceneObject) =>
        new(sceneObject.Position, Rotation.By(sceneObject.Angle), sceneObject.LocalScale);
}
