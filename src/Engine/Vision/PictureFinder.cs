using System.Numerics;
using Engine.Drawing;

namespace Engine.Vision;

/// <summary>
/// Finds known pictures in camera images, even if they are turned, tilted, partly covered or differently lit.
/// Pictures can be added from any thread, but only one thread at a time may search.
/// </summary>
public sealed class PictureFinder
{
    private readonly List<KnownPicture> known = [];
    private readonly List<Corner> corners = [];
    private readonly Lock gate = new();
    private CornerFinder? cornerFinder;

    /// <summary>Adds a picture to look for. It replaces a picture of the same name.</summary>
    /// <param name="pixels">Row by row from the lower left. Transparent pixels match any background.</param>
    public void Add(string name, int width, int height, ReadOnlySpan<Pixel> pixels)
    {
        var added = new KnownPicture(name, width, height, pixels);
        lock (gate)
        {
            known.RemoveAll(picture => picture.Name == name);
            known.Add(added);
        }
    }

    /// <summary>Finds the known pictures in a camera image.</summary>
    /// <param name="detectedPictures">Cleared, then filled with the pictures found, the most similar first.</param>
    public void Find(GreyscaleImage cameraImage, List<DetectedPicture> detectedPictures)
    {
        detectedPictures.Clear();
        corners.Clear();
        if (Math.Min(cameraImage.Width, cameraImage.Height) < CornerFinder.MinSideLength) return;
        if (cornerFinder is null || (cornerFinder.Smoothed.Width, cornerFinder.Smoothed.Height) != (cameraImage.Width, cameraImage.Height))
            cornerFinder = new CornerFinder(cameraImage.Width, cameraImage.Height);
        cornerFinder.Find(cameraImage, corners);
        lock (gate)
        {
            foreach (var picture in known)
            {
                if (picture.FindIn(corners, cornerFinder.Smoothed) is not var (center, similarity)) continue;
                var share = new Vector2(center.X / cameraImage.Width, 1 - center.Y / cameraImage.Height);
                detectedPictures.Add(new DetectedPicture(picture.Name, share, similarity));
            }
        }
        detectedPictures.Sort(static (one, other) => other.Similarity.CompareTo(one.Similarity));
    }
}
