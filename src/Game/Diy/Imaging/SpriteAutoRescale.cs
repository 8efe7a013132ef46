/*
 * Fits a new picture to the size of the first one by scaling the object against a baseline,
 * captured once: on creation or at an earlier first call.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Imaging;

/// <summary>Keeps the displayed size of a sprite when its picture changes.</summary>
public sealed class SpriteAutoRescale : Component
{
    private Sprite? spriteRenderer;
    private Vector3 originalScale;
    private Vector2 originalSize;

    protected override void OnCreated() => Initialize();

    public void UpdateSprite(Picture sprite)
    {
        // Initialize runs before the assignment, or the new picture's size would become the
        // baseline.
        Initialize().Picture = sprite;
        Rescale();
    }

    [Operation]
    public void Rescale()
    {
        // Starts from originalScale, so repeated calls don't accumulate. Original size 2 by 2,
        // picture 4 by 1: factors 0.5 and 2.
        if (Initialize().Picture is { } picture) Object.LocalScale = originalScale * new Vector3(originalSize / picture.Size, 1);
    }

    [Operation]
    public void ResetScale()
    {
        Initialize();
        Object.LocalScale = originalScale;
    }

    private Sprite Initialize()
    {
        if (spriteRenderer is not null) return spriteRenderer;
        spriteRenderer = Get<Sprite>()!;
        originalScale = Object.LocalScale;
        // Without a picture yet, later ones are fitted to 1 by 1, times originalScale.
        originalSize = spriteRenderer.Picture?.Size ?? Vector2.One;
        return spriteRenderer;
    }
}
