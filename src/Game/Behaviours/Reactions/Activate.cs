using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Hides another object. The names make no sense, but content may refer to them.</summary>
public sealed class Activate : Component
{
    [Setup] private SceneObject thissdas = null!;

    [Operation]
    public void assss() => thissdas.Active = false;
}
