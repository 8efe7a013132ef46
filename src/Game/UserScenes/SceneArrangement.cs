using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.UserScenes;

/// <summary>
/// Remembers where the pieces of an own scene were at a certain time, and which were added or deleted since then, to undo all changes.
/// </summary>
internal sealed class SceneArrangement
{
    private readonly Dictionary<SceneObject, TransformData> diyObjectTransformDataMap = [];
    private readonly List<SceneObject> addedObjects = [];
    private readonly List<SceneObject> deletedObjects = [];

    public IEnumerable<SceneObject> Pieces => diyObjectTransformDataMap.Keys.Where(static piece => !piece.IsDestroyed);

    /// <summary>Remembers where a piece is now.</summary>
    public void Remember(SceneObject piece) =>
        diyObjectTransformDataMap[piece] = new TransformData(piece.Position, Rotation.By(piece.Angle), piece.LocalScale);

    public void Forget(SceneObject piece) => diyObjectTransformDataMap.Remove(piece);

    public void MarkAsAdded(SceneObject piece) => addedObjects.Add(piece);

    public void MarkAsDeleted(SceneObject piece) => deletedObjects.Add(piece);

    public bool HasAdded(SceneObject piece) => addedObjects.Contains(piece);

    /// <summary>Makes the present arrangement the one that <see cref="Restore"/> returns to.</summary>
    public void RememberAll()
    {
        foreach (var piece in Pieces.ToArray()) Remember(piece);
        addedObjects.Clear();
        deletedObjects.Clear();
    }

    /// <summary>Moves all pieces back to where they were. Added pieces stay in the scene, and deleted ones don't return.</summary>
    public void RestoreTransforms()
    {
        foreach (var (piece, original) in diyObjectTransformDataMap)
        {
            if (piece.IsDestroyed) continue;
            ItemsOnFurniture.Change(piece, () =>
            {
                piece.Position = original.position;
                piece.LocalScale = original.scale;
                piece.Angle = Rotation.GetAngle(original.rotation);
            });
        }
    }

    /// <summary>Undoes all changes: pieces that were moved or deleted return, and new ones are removed.</summary>
    public void Restore()
    {
        RestoreTransforms();
        foreach (var piece in deletedObjects)
        {
            if (piece.IsDestroyed) continue;
            piece.Active = true;
            piece.Get<Draggable>()?.Fall();
        }
        foreach (var piece in addedObjects)
        {
            Forget(piece);
            if (!piece.IsDestroyed) HeldItems.DropAll(piece);
            piece.Destroy();
        }
        addedObjects.Clear();
        deletedObjects.Clear();
    }
}
