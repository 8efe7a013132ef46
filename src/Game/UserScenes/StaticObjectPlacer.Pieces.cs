using Engine.Objects;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.UserScenes;

// Remembers how all pieces stood before, and which sticker lies over which.
public sealed partial class StaticObjectPlacer
{
    [Setup] private float stickersBack = 10;
    [Setup] private float stickersFront = 5;
    [Setup] private float selectedFurnitureZ = -4.5f;

    private readonly Dictionary<SceneObject, TransformData> diyObjectTransformDataMap = [];
    private readonly List<DIYStaticObject> stickers = []; // the one at the back first
    private List<SceneObject> addedObjects = [];
    private List<SceneObject> deletedObjects = [];

    /// <summary>From now on the scene is reset to what it looks like now.</summary>
    [Operation]
    public void SaveSceneTransforms()
    {
        foreach (var thing in diyObjectTransformDataMap.Keys.ToArray())
            if (!thing.IsGone) diyObjectTransformDataMap[thing] = StandOf(thing);
        (addedObjects, deletedObjects) = ([], []);
    }

    [Operation]
    public void ResetSceneTransforms()
    {
        foreach (var (thing, stand) in diyObjectTransformDataMap)
        {
            if (thing.IsGone) continue;
            var passengers = new Passengers(thing);
            (thing.Position, thing.LocalScale, thing.Angle) = (stand.position, stand.scale, Rotation.AngleOf(stand.rotation));
            passengers.ComeAlong();
        }
    }

    /// <summary>Puts everything back as it was: moved pieces return, deleted ones too, and new ones go.</summary>
    [Operation]
    public void ResetScene()
    {
        if (CurrentObject is { } piece && addedObjects.Contains(piece.Object)) End();
        ResetSceneTransforms();
        foreach (var thing in deletedObjects)
        {
            if (thing.IsGone) continue;
            thing.Active = true;
            thing.Get<Draggable>()?.Fall();
        }
        foreach (var thing in addedObjects)
        {
            diyObjectTransformDataMap.Remove(thing);
            if (!thing.IsGone) Holdings.Drop(thing);
            thing.Destroy();
        }
        (addedObjects, deletedObjects, hasChanges) = ([], [], false);
    }

    private void FollowPieces()
    {
        DIYObject.OnDiyObjectEnabledEvent += Register;
        DIYObject.OnDiyObjectDisabledEvent += Unregister;
        DIYObject.OnDiyObjectDestroyedEvent += Forget;
        GameLogic.onLoadedEvent += OnSceneLoaded;
    }

    private void ForgetPieces()
    {
        DIYObject.OnDiyObjectEnabledEvent -= Register;
        DIYObject.OnDiyObjectDisabledEvent -= Unregister;
        DIYObject.OnDiyObjectDestroyedEvent -= Forget;
        GameLogic.onLoadedEvent -= OnSceneLoaded;
    }

    private void Register(DIYObject thing)
    {
        if (thing is not DIYStaticObject piece) return;
        diyObjectTransformDataMap[piece.Object] = StandOf(piece.Object);
        if (piece.Type != DiyObjectType.StaticBG) return;
        stickers.Add(piece);
        SortStickers();
    }

    private void SortStickers() => stickers.Sort(static (one, other) => other.ZPosition.CompareTo(one.ZPosition));

    private void Unregister(DIYObject thing)
    {
        if (thing is DIYStaticObject piece) stickers.Remove(piece);
    }

    private void Forget(DIYObject thing) => diyObjectTransformDataMap.Remove(thing.Object);

    private void OnSceneLoaded()
    {
        GameLogic.onLoadedEvent -= OnSceneLoaded;
        foreach (var piece in diyObjectTransformDataMap.Keys.ToArray()) piece.Alive()?.Get<DIYStaticObject>()?.RiseIntoPicture(); // with all that has found its place on it by now
        SaveSceneTransforms();
        SortStickers(); // what was saved got its depth only after it had woken up
        SpreadStickers();
    }

    private void BringToFront(DIYStaticObject sticker)
    {
        stickers.Remove(sticker);
        stickers.Add(sticker);
        SpreadStickers();
    }

    private void SpreadStickers()
    {
        for (var i = 0; i < stickers.Count; i++) stickers[i].ZPosition = stickersBack + i * (stickersFront - stickersBack) / stickers.Count;
    }

    private static TransformData StandOf(SceneObject thing) => new(thing.Position, Rotation.By(thing.Angle), thing.LocalScale);
}
