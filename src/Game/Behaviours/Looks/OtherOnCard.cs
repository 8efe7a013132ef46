using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Replaces a picture that is too long for a card of the catalogue: three flags stand for a whole line of bunting.</summary>
public sealed class OtherOnCard : Component, IVisibilityRule
{
    [Setup] private Picture picture = null!;

    void IVisibilityRule.ApplyVisibility() => Get<Sprite>()?.Picture = picture;
}
