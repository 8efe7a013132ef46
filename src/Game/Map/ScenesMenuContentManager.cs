/*
 * Chooses a grid's cell size, spacing and padding from the shape of the screen. The grid's own
 * values are captured once at the start, and each layout is computed from them, so repeated
 * changes don't add up. The physics step lays out again when the aspect ratio differs from the
 * last one used.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;

namespace Game.Map;

/// <summary>Adjusts the layout of a menu of places to the screen's aspect ratio.</summary>
public sealed class ScenesMenuContentManager : Component
{
    private const float TabletPadding = 140;
    private const float TabletTop = 72;

    private static readonly Vector2 TabletSpacing = new(55, 32);

    [Setup] private Grid content = null!;
    [Setup] private float iPadButtonScaleSize = 1;

    private float aspectRatio;
    private Vector2 startCellSize;
    private Vector2 startSpacing;
    private float startTop;

    protected override void OnStarted()
    {
        startCellSize = content.Cell;
        startSpacing = content.Spacing;
        startTop = content.Padding.Top;
        UpdateLeftpadding();
    }

    protected override void OnPhysicsStep()
    {
        if (Screen.Aspect != aspectRatio) UpdateLeftpadding();
    }

    private void UpdateLeftpadding()
    {
        aspectRatio = Screen.Aspect;
        content.Cell = startCellSize;
        content.Spacing = startSpacing;
        var shape = AspectRatioHandler.GetCurrentAspectRatio();
        // A tablet whose scale is left at 1 skips this branch and gets the general left padding of
        // 319.
        if (shape == AspectRatioHandler.aspectRatios.ipad && iPadButtonScaleSize != 1)
        {
            content.Cell = startCellSize * iPadButtonScaleSize;
            // With a scale of 1.2, a horizontal spacing of 10 becomes 10 * 1.2 + 55 = 67.
            content.Spacing = startSpacing * iPadButtonScaleSize + TabletSpacing;
            content.Padding = content.Padding with { Left = TabletPadding, Top = TabletTop };
            return;
        }
        // Top is restored because the tablet branch overwrites it. For sixteen at an aspect of
        // 1.7, the fraction is about 0.437 and Left becomes 210.
        content.Padding = content.Padding with
        {
            Top = startTop,
            Left = shape switch
            {
                AspectRatioHandler.aspectRatios.sixteen => Interpolate(269, 135, (1.7777f - aspectRatio) / 0.177778f),
                AspectRatioHandler.aspectRatios.eighteen => 440,
                AspectRatioHandler.aspectRatios.iphone => Interpolate(210, 170, (2.2222223f - aspectRatio) / 0.055555582f),
                _ => 319,
            },
        };
    }

    /// <summary>
    /// The clamp keeps aspects outside the expected range between the two paddings.
    /// </summary>
    private static float Interpolate(float wide, float narrow, float fraction) =>
        MathF.Truncate(float.Lerp(wide, narrow, Math.Clamp(fraction, 0, 1)));
}
