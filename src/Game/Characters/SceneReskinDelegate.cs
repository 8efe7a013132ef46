using Engine.Objects;

namespace Game.Characters;

/// <summary>Reports the <see cref="Reskinner"/> of the same object to the <see cref="SceneReskinner"/> of the scene.</summary>
public sealed class SceneReskinDelegate : Component
{
    public static event Action<Reskinner>? onEnabledEvent;

    protected override void OnEnabled()
    {
        if (Get<Reskinner>() is { } reskinner) onEnabledEvent.Raise(reskinner);
    }
}
