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
        (frame.AnchorMin, frame.AnchorMax) = (plane.Area.Min, plane.Area.Max);
        var dots = Draw(plane.Boundary);
        if (PlaneImage.Picture is { } shown) shown.SetPixels(TextureSize, TextureSize, dots);
        else PlaneImage.Picture = Picture.FromPixels(TextureSize, TextureSize, dots);
    }

    private Pixel[] Draw(IReadOnlyList<Vector2> corners)
    {
        var bounds = corners.Aggregate(Bounds.Empty, static (all, corner) => all.With(corner));
        // Each corner's distance from the centre, divided by the distance at which fading begins. Fading ends at the smallest value.
        var reaches = corners.Select(corner => corner.Length() / MathF.Max(corner.Length() - m_FeatheringWidth, MinInnerDistance)).ToArray();
        var shortest = reaches.Min();
        var dots = new Pixel[TextureSize * TextureSize];
        for (var i = 0; i < dots.Length; i++)
        {
            var place = bounds.Min + (new Vector2(i % TextureSize, i / TextureSize) + new Vector2(0.5f)) / TextureSize * bounds.Size;
            var alpha = InterpolateReach(place, corners, reaches) is { } reach ? Math.Clamp((shortest - reach) / (shortest - 1), 0, 1) : 0;
            dots[i] = colour.WithAlpha(colour.A * alpha).ToPixel();
        }
        return dots;
    }

    /// <summary>Interpolates the reach at a point between the centre and two neighbouring corners; null outside the plane.</summary>
    private static float? InterpolateReach(Vector2 place, IReadOnlyList<Vector2> corners, float[] reaches)
    {
        for (var i = 0; i < corners.Count; i++)
        {
            var next = (i + 1) % corners.Count;
            var span = Cross(corners[i], corners[next]);
            if (span == 0) continue;
            var (ofThis, ofNext) = (Cross(place, corners[next]) / span, Cross(corners[i], place) / span);
            if (ofThis >= 0 && ofNext >= 0 && ofThis + ofNext <= 1) return ofThis * reaches[i] + ofNext * reaches[next];
        }
        return null;
    }

    private static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;
}
