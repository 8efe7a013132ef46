using Engine.Objects;

namespace Game.Guided;

/// <summary>Says what guided play waits for: that something is held or eaten, anything, one kind, or one thing.</summary>
public sealed class CustomEventData
{
    [Setup] public CustomEventType eventType { get; set; }

    /// <summary>The one thing that counts, for the two "created" kinds.</summary>
    [Setup] public SceneObject? gameObject { get; set; }

    /// <summary>The kind of food that counts; blank means anything.</summary>
    [Setup] public string objectType { get; set; } = "";
}
