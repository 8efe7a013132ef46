/*
 * Copies templates to a remembered position and keeps only the newest copy, so that a later call
 * can destroy it without naming it. The position begins as the spawner's own at creation.
 */
using System.Numerics;
using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Creates items in the scene and lets them fall. Called by interactions and animations.</summary>
public sealed class ObjectSpawner : Component
{
    private Vector3 spawnPosition;
    private SceneObject? lastSpawnedObject;

    protected override void OnCreated() => ResetSpawnPosition();

    [Operation]
    public void SpawnObject(SceneObject template)
    {
        lastSpawnedObject = template.Copy(spawnPosition);
        lastSpawnedObject.Get<Draggable>()?.Spawned();
    }

    /// <summary>
    /// Takes the position as a value at this moment: if either object moves later, new items still
    /// appear at the old place until this or the reset is called.
    /// </summary>
    [Operation]
    public void SetSpawnPosition(SceneObject spawnTransform) => spawnPosition = spawnTransform.Position;

    [Operation]
    public void ResetSpawnPosition() => spawnPosition = Object.Position;

    [Operation]
    public void DestroyObject(SceneObject objectToDestroy)
    {
        objectToDestroy.Destroy();
        lastSpawnedObject = null;
    }

    [Operation]
    public void DestroyLastSpawnedObject()
    {
        lastSpawnedObject.Alive()?.Destroy();
        lastSpawnedObject = null;
    }
}
