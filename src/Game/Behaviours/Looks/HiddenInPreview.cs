using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Hides a part of an object in previews, such as the long cord of a lamp in the catalogue.</summary>
public sealed class HiddenInPreview : Component, IVisibilityRule
{
    void IVisibilityRule.ApplyVisibility() => Object.Active = false;
}
