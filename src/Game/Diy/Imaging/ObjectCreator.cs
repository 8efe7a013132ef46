using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Announces things that players make from a photo. There is no camera screen yet, so nothing raises it.</summary>
public static class ObjectCreator
{
    public static event Action<SceneObject>? OnNewObjectCreatedEvent;

    public static void Announce(SceneObject created) => OnNewObjectCreatedEvent.Raise(created);
}
