/*
 * Switches a dot between two looks, each made of a picture and a tint. HorizontalSlideView calls
 * Select and Deselect as its current page changes; no state is kept here, so repeating a call
 * changes nothing.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Trellum.UI;

/// <summary>The dot that stands for one page of a <see cref="HorizontalSlideView"/>.</summary>
public sealed class SlideViewScrollCircle : Component
{
    [Setup] private Picture? inactiveSprite;
    [Setup] private Color inactiveColor = Color.White;
    [Setup] private Picture? activeSprite;
    [Setup] private Color activeColor = Color.White;

    public void Select() => Show(activeSprite, activeColor);

    public void Deselect() => Show(inactiveSprite, inactiveColor);

    private void Show(Picture? picture, Color color)
    {
        if (Get<Image>() is not { } image) return;
        image.Picture = picture;
        image.Tint = color;
    }
}
