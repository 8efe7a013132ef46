using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>What is too long for a card has another picture there, such as three flags of a whole line of bunting.</summary>
public sealed class OtherOnCard : Component, IShapesLooks
{
    [Setup] private Picture picture = null!;

    void IShapesLooks.ShapeLooks() => Get<Sprite>()?.Picture = picture;
}
