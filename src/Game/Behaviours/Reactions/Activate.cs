using Engine.Objects;

namespace Game.Behaviours.Reactions;

/// <summary>Hides another object when told. Its names are no words, but content may know it by them.</summary>
public sealed class Activate : Component
{
    [Setup] private SceneObject thissdas = null!;

    [Operation]
    public void assss() => thissdas.Active = false;
}
