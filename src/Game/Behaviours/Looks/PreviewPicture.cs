using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>
/// Shows another picture in previews, such as those in the catalogue, because the object's own picture is too long for them.
/// </summary>
public sealed class PreviewPicture : Component, IVisibilityRule
{
    [Setup] private Picture picture = null!;

    void IVisibilityRule.ApplyVisibility() => Get<Sprite>()?.Picture = picture;
}
