using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Diy.AugmentedReality;

/// <summary>Shows a plane that was found, on the camera's picture. Towards its edges it vanishes softly.</summary>
public class FeatherPlaneVisulaizer : Component
{
    private const int Dots = 64; // along each side; it is soft anyway
    private const float LeastInside = 0.001f;

    [Setup] private float m_FeatheringWidth = 0.2f; // metres
    [Setup] private Color colour = Color.White;

    public float featheringWidth { get => m_FeatheringWidth; set => m_FeatheringWidth = value; }

    protected Image Looks => Get<Image>()!;

    protected override void OnDestroyed() => Looks.Picture.Alive()?.Destroy();

    /// <summary>Lays it where the plane is seen now.</summary>
    public void UpdateBoundary(ARPlane plane)
    {
        var frame = Frame.Of(Object);
        (frame.AnchorMin, frame.AnchorMax) = (plane.Area.Min, plane.Area.Max);
        var dots = Draw(plane.Boundary);
        if (Looks.Picture is { } shown) shown.SetPixels(Dots, Dots, dots);
        else Looks.Picture = Picture.FromPixels(Dots, Dots, dots);
    }

    private Pixel[] Draw(IReadOnlyList<Vector2> corners)
    {
        var bounds = corners.Aggregate(Bounds.Empty, static (all, corner) => all.With(corner));
        // How far the middle reaches outwards at each corner: 1 is where it begins to vanish, and the least of them is the edge.
        var reaches = corners.Select(corner => corner.Length() / MathF.Max(corner.Length() - m_FeatheringWidth, LeastInside)).ToArray();
        var shortest = reaches.Min();
        var dots = new Pixel[Dots * Dots];
        for (var i = 0; i < dots.Length; i++)
        {
            var place = bounds.Min + (new Vector2(i % Dots, i / Dots) + new Vector2(0.5f)) / Dots * bounds.Size;
            var alpha = FindReach(place, corners, reaches) is { } reach ? Math.Clamp((shortest - reach) / (shortest - 1), 0, 1) : 0;
            dots[i] = colour.WithAlpha(colour.A * alpha).ToPixel();
        }
        return dots;
    }

    /// <summary>Each corner spans a triangle with the next one and the middle; in between their reaches blend. Nothing outside of all.</summary>
    private static float? FindReach(Vector2 place, IReadOnlyList<Vector2> corners, float[] reaches)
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
