using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Draws a detected plane with soft edges over the camera's picture.</summary>
public class FeatherPlaneVisulaizer : Component
{
    private const int TextureSize = 64; // pixels along each side; soft edges need no more
    private const float MinInnerDistance = 0.001f;

    [Setup] private float m_FeatheringWidth = 0.2f; // metres
    [Setup] private Color colour = Color.White;

    public float featheringWidth { get => m_FeatheringWidth; set => m_FeatheringWidth = value; }

    protected Image PlaneImage => Get<Image>()!;

    protected override void OnDestroyed() => PlaneImage.Picture.Alive()?.Destroy();

    /// <summary>Moves and redraws the plane after the device has updated it.</summary>
    public void UpdateBoundary(ARPlane plane)
    {
        var frame = Frame.Of(Object);
        frame.AnchorMin = plane.Area.Min;
        frame.AnchorMax = plane.Area.Max;
        var pixels = Draw(plane.Boundary);
        if (PlaneImage.Picture is { } picture) picture.SetPixels(TextureSize, TextureSize, pixels);
        else PlaneImage.Picture = Picture.FromPixels(TextureSize, TextureSize, pixels);
    }

    private Pixel[] Draw(IReadOnlyList<Vector2> corners)
    {
        var bounds = corners.Aggregate(Bounds.Empty, static (all, corner) => all.With(corner));
        // The distance of each corner from the centre, divided by the distance at which fading begins. Fading ends at the smallest ratio.
        var edgeRatios = corners
            .Select(corner => corner.Length() / MathF.Max(corner.Length() - m_FeatheringWidth, MinInnerDistance)).ToArray();
        var smallest = edgeRatios.Min();
        var pixels = new Pixel[TextureSize * TextureSize];
        for (var i = 0; i < pixels.Length; i++)
        {
            var point = bounds.Min + (new Vector2(i % TextureSize, i / TextureSize) + new Vector2(0.5f)) / TextureSize * bounds.Size;
            var alpha = InterpolateRatio(point, corners, edgeRatios) is { } ratio
                ? Math.Clamp((smallest - ratio) / (smallest - 1), 0, 1)
                : 0;
            pixels[i] = colour.WithAlpha(colour.A * alpha).ToPixel();
        }
        return pixels;
    }

    /// <summary>Interpolates the ratio at a point between the centre and two corners, or returns null outside the plane.</summary>
    private static float? InterpolateRatio(Vector2 point, IReadOnlyList<Vector2> corners, float[] edgeRatios)
    {
        for (var i = 0; i < corners.Count; i++)
        {
            var next = (i + 1) % corners.Count;
            var area = Cross(corners[i], corners[next]);
            if (area == 0) continue;
            var weight = Cross(point, corners[next]) / area;
            var nextWeight = Cross(corners[i], point) / area;
            if (weight >= 0 && nextWeight >= 0 && weight + nextWeight <= 1) return weight * edgeRatios[i] + nextWeight * edgeRatios[next];
        }
        return null;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
