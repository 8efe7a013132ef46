using System.Numerics;
using Engine.Drawing;

namespace Engine.Vision;

/// <summary>Finds known pictures in what a camera sees, wherever they lie, turned, tilted, partly covered, in other light. Nothing here needs the game's thread.</summary>
public sealed class PictureFinder
{
    private readonly List<KnownPicture> known = [];
    private readonly List<Corner> corners = [];
    private readonly Lock gate = new();
    private CornerFinder? eye;

    /// <summary>From now on it looks for this one, too; one of the same name is forgotten.</summary>
    /// <param name="pixels">Row by row from the lower left. What is clear can be anything.</param>
    public void Add(string name, int width, int height, ReadOnlySpan<Pixel> pixels)
    {
        var added = new KnownPicture(name, width, height, pixels);
        lock (gate)
        {
            known.RemoveAll(picture => picture.Name == name);
            known.Add(added);
        }
    }

    /// <param name="sightings">Gets what is in the view, the clearest first, in place of what was in there.</param>
    public void Find(GreySheet view, List<Sighting> sightings)
    {
        sightings.Clear();
        corners.Clear();
        if (Math.Min(view.Width, view.Height) < CornerFinder.SmallestSide) return;
        if (eye is null || (eye.Soft.Width, eye.Soft.Height) != (view.Width, view.Height)) eye = new CornerFinder(view.Width, view.Height);
        eye.Find(view, corners);
        lock (gate)
        {
            foreach (var picture in known)
                if (picture.FindIn(corners, eye.Soft) is var (middle, likeness)) sightings.Add(new Sighting(picture.Name, new Vector2(middle.X / view.Width, 1 - middle.Y / view.Height), likeness));
        }
        sightings.Sort(static (one, other) => other.Likeness.CompareTo(one.Likeness));
    }
}
