using System.Numerics;
using Engine.Objects;
using Engine.Vision;

namespace Game.Diy.AugmentedReality;

/// <summary>Smooths the movement of detected pictures between two searches, and keeps those that are covered for a moment.</summary>
internal sealed class PictureTracker
{
    private const int MaxPictures = 4; // pictures at once
    private const float LossTimeout = 0.5f; // seconds after which a picture that isn't detected any more is removed
    private const float SmoothingRate = 12; // smoothing rate per second: most of the way is covered before the next search
    private const float MinDistance = 0.06f; // relative to the view; pictures closer to each other are two photos of the same item

    private readonly List<Seen> all = [];
    private readonly List<TrackedImages.Image> added = [];
    private readonly List<TrackedImages.Image> updated = [];
    private readonly List<TrackedImages.Image> removed = [];
    private readonly TrackedImages changes;

    public PictureTracker() => changes = new TrackedImages(added, updated, removed);

    /// <summary>Applies the results of a search, the clearest first.</summary>
    public void ApplySearchResults(List<DetectedPicture> detectedPictures)
    {
        foreach (var (name, middle, _) in detectedPictures)
        {
            if (all.Find(its => its.Name == name) is { } known) (known.Goal, known.Time) = (middle, Time.Now);
            else if (all.Count < MaxPictures && !all.Exists(other => Vector2.Distance(other.Goal, middle) < MinDistance))
                all.Add(new Seen(name) { Position = middle, Goal = middle, Time = Time.Now });
        }
    }

    /// <summary>Returns what has changed in this frame. The result is only valid until the next call.</summary>
    public TrackedImages Update(in Matrix3x2 toScene)
    {
        added.Clear();
        updated.Clear();
        removed.Clear();
        foreach (var its in all)
        {
            its.Position = Vector2.Lerp(its.Position, its.Goal, 1 - MathF.Exp(-SmoothingRate * Time.Delta));
            var hasGone = Time.Now - its.Time > LossTimeout;
            (hasGone ? removed : its.IsKnown ? updated : added)
                .Add(new TrackedImages.Image(its.Name, new Vector3(Vector2.Transform(its.Position, toScene), 0)));
            its.IsKnown = true;
        }
        if (removed.Count > 0) all.RemoveAll(static its => Time.Now - its.Time > LossTimeout);
        return changes;
    }

    private sealed class Seen(string name)
    {
        public string Name => name;

        public Vector2 Position { get; set; }

        public Vector2 Goal { get; set; }

        public double Time { get; set; }

        public bool IsKnown { get; set; }
    }
}
