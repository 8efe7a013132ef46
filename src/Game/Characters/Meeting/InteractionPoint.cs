using Engine.Objects;
using Game.WorldModel;

namespace Game.Characters.Meeting;

/// <summary>Makes a swing, a sink or a piano something that people use when they are put down near it.</summary>
public sealed class InteractionPoint : Component
{
    [Setup] private float interactionPointProximityThreshold = 3.5f;

    private Base? _base;

    public static event Action<InteractionPoint>? OnEnabledEvent;
    public static event Action<InteractionPoint>? OnDisabledEvent;

    /// <summary>For whoever is using it.</summary>
    public event Action? onDisabledEvent;

    public float InteractionPointProximityThresholdSquared => interactionPointProximityThreshold * interactionPointProximityThreshold;

    protected override void OnCreated() => _base = Get<Base>();

    protected override void OnEnabled() => OnEnabledEvent.Raise(this);

    protected override void OnDisabled()
    {
        OnDisabledEvent.Raise(this);
        onDisabledEvent.Raise();
    }

    /// <summary>What people do here: the name of their animation.</summary>
    public string GetName() => _base?.GetName() ?? Name;
}
