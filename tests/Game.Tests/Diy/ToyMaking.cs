/*
 * Creates and then spawns a toy through the scene's ObjectCreator of the given type, so a room
 * that has such a creator must be open already.
 */
using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.WorldModel.DiyObjects;

namespace Game.Tests.Diy;

/// <summary>Makes toys from pictures, without a camera.</summary>
internal static class ToyMaking
{
    public static SceneObject Make(Picture picture, string name, DiyObjectType type = DiyObjectType.Draggable)
    {
        var maker = Scenes.All<ObjectCreator>().Find(maker => maker.DiyObjectType == type)!;
        maker.CreateObject(picture, name);
        maker.SpawnObject();
        return maker.LastSpawnedObject!;
    }
}
