using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Hides another object when told.</summary>
public sealed class Activate : Component
{
    [Setup] private SceneObject thissdas = null!;

    [Operation]
    public void assss() => thissdas.Active = false;
}
