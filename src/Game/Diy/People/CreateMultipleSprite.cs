using Engine.Objects;

namespace Game.Diy.People;

/// <summary>Announces people put together from several photos. There is no camera screen yet, so nothing raises it.</summary>
public static class CreateMultipleSprite
{
    public static event Action<SceneObject>? OnNewCharacterCreatedEvent;

    public static void Announce(SceneObject created) => OnNewCharacterCreatedEvent.Raise(created);
}
