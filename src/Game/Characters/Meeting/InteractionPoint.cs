using Engine.Objects;
using Game.WorldModel;

namespace Game.Characters.Meeting;

/// <summary>Marks an object, such as a swing or a piano, that characters use when they are put down near it.</summary>
public sealed class InteractionPoint : Component
{
    [Setup] private float interactionPointProximityThreshold = 3.5f;

    private Base? _base;

    public static event Action<InteractionPoint>? OnEnabledEvent;
    public static event Action<InteractionPoint>? OnDisabledEvent;

    /// <summary>Raised when this object is disabled. The character that is using it listens.</summary>
    public event Action? onDisabledEvent;

    public float InteractionPointProximityThresholdSquared => interactionPointProximityThreshold * interactionPointProximityThreshold;

    protected override void OnCreated() => _base = Get<Base>();

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled()
    {
        OnDisabledEvent.Raise(this);
        onDisabledEvent.Raise();
    }

    /// <summary>Returns the name of the object, which is also the trigger of the animation for using it.</summary>
    public string GetName() => _base?.GetName() ?? Name;
}
