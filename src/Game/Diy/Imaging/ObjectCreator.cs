using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Diy.Imaging;

/// <summary>Announces things that players make from a photo. There is no camera screen yet, so nothing raises it.</summary>
public static class ObjectCreator
{
    public static event Action<SceneObject>? OnNewObjectCreatedEvent;

    /// <summary>A thing or person that can be had from now on: its kind, its picture (256 dots at most), its whole name, and what the player calls it.</summary>
    public static event Action<DiyObjectType, Picture, string, string>? OnObjectCreatedEvent;

    /// <summary>A thing has just been made from a photo, and is shown to its maker.</summary>
    public static event Action<SceneObject>? OnObjectSpawnedEvent;

    public static void Announce(SceneObject created) => OnNewObjectCreatedEvent.Raise(created);

    public static void Announce(DiyObjectType type, Picture displayImage, string objectName, string displayName) => OnObjectCreatedEvent.Raise(type, displayImage, objectName, displayName);

    public static void AnnounceSpawned(SceneObject created) => OnObjectSpawnedEvent.Raise(created);
}
