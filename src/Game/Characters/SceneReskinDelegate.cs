using Engine.Objects;

namespace Game.Characters;

/// <summary>Offers what hangs beside it to whoever gives the whole scene another look.</summary>
public sealed class SceneReskinDelegate : Component
{
    public static event Action<Reskinner>? onEnabledEvent;

    protected override void OnEnabled()
    {
        if (Get<Reskinner>() is { } reskinner) onEnabledEvent.Raise(reskinner);
    }
}
