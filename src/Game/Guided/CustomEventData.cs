using Engine.Objects;

namespace Game.Guided;

/// <summary>Defines an event for which a tutorial waits: any item, an item of one type, or a certain item is held or eaten.</summary>
public sealed class CustomEventData
{
    [Setup] public CustomEventType eventType { get; set; }

    /// <summary>The item that counts for the two "created" types.</summary>
    [Setup] public SceneObject? gameObject { get; set; }

    /// <summary>The type of ingredient that counts; empty for any item.</summary>
    [Setup] public string objectType { get; set; } = "";
}
