using System.Numerics;
using Engine.Objects;
using Engine.Vision;

namespace Game.Diy.AugmentedReality;

/// <summary>Smooths the movement of detected pictures between two searches, and keeps those that are covered for a moment.</summary>
internal sealed class PictureTracker
{
    private const int MaxPictures = 4; // at once
    private const float LossTimeout = 0.5f; // seconds after which a picture that isn't detected any more is removed
    private const float SmoothingRate = 12; // per second; most of the distance is covered before the next search
    private const float MinDistance = 0.06f; // relative to the view; pictures closer to each other are two photos of the same item

    private readonly List<TrackedPicture> pictures = [];
    private readonly List<TrackedImages.Image> added = [];
    private readonly List<TrackedImages.Image> updated = [];
    private readonly List<TrackedImages.Image> removed = [];
    private readonly TrackedImages changes;

    public PictureTracker() => changes = new TrackedImages(added, updated, removed);

    /// <summary>Applies the results of a search, the clearest first.</summary>
    public void ApplySearchResults(List<DetectedPicture> detectedPictures)
    {
        foreach (var (name, centre, _) in detectedPictures)
        {
            if (pictures.Find(picture => picture.Name == name) is { } known)
            {
                known.TargetPosition = centre;
                known.LastDetectionTime = Time.Now;
            }
            else if (pictures.Count < MaxPictures
                && !pictures.Exists(picture => Vector2.Distance(picture.TargetPosition, centre) < MinDistance))
                pictures.Add(new TrackedPicture(name) { Position = centre, TargetPosition = centre, LastDetectionTime = Time.Now });
        }
    }

    /// <summary>Returns what has changed in this frame. The result is only valid until the next call.</summary>
    public TrackedImages Update(in Matrix3x2 toScene)
    {
        added.Clear();
        updated.Clear();
        removed.Clear();
        foreach (var picture in pictures)
        {
            picture.Position = Vector2.Lerp(picture.Position, picture.TargetPosition, 1 - MathF.Exp(-SmoothingRate * Time.Delta));
            (picture.IsLost ? removed : picture.IsReported ? updated : added)
                .Add(new TrackedImages.Image(picture.Name, new Vector3(Vector2.Transform(picture.Position, toScene), 0)));
            picture.IsReported = true;
        }
        if (removed.Count > 0) pictures.RemoveAll(static picture => picture.IsLost);
        return changes;
    }

    private sealed class TrackedPicture(string name)
    {
        public string Name => name;

        public Vector2 Position { get; set; }

        public Vector2 TargetPosition { get; set; }

        public double LastDetectionTime { get; set; }

        public bool IsReported { get; set; }

        public bool IsLost => Time.Now - LastDetectionTime > LossTimeout;
    }
}
