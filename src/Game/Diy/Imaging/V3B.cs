using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Announces people made from one photo. There is no camera screen yet, so nothing raises it.</summary>
public static class V3B
{
    public static event Action<SceneObject>? OnCharacterSpawnedEvent;

    public static void Announce(SceneObject spawned) => OnCharacterSpawnedEvent.Raise(spawned);
}
