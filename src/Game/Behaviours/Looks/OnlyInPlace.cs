using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Hides a part in pictures of the object, for example in the catalogue: the cord of a lamp up to the ceiling.</summary>
public sealed class OnlyInPlace : Component, IVisibilityRule
{
    void IVisibilityRule.ApplyVisibility() => Object.Active = false;
}
