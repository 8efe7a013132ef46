using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Vision;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Detects pictures with a desktop's webcam, but no planes: a camera that doesn't move can't measure distances.</summary>
public sealed class PlainCameras : IAugmentedReality
{
    private const float TimeBetweenLooks = 0.1f; // seconds
    private const int SheetHeight = 480; // pixels; enough for a toy that is held up to the camera, however wide the picture is

    private readonly PictureFinder finder = new();
    private readonly List<Sighting> sightings = [];
    private readonly SeenPictures seen = new();
    private GreySheet? sheet;
    private Load<bool>? looking;
    private double lookedAt;
    private double watchedSince; // when the current search began
    private long watchedIn; // the last frame of a search
    private bool hasPictures;

    public event Action<ARState>? StateChanged { add { } remove { } }

    public event Action<TrackedImages>? TrackedImagesChanged;

    public event Action? PlanesChanged { add { } remove { } }

    public ARState State => ARState.Unsupported;

    public bool FindsPictures => ARCamera.IsWithinReach;

    public IReadOnlyList<ARPlane> Planes => [];

    public void Raycast(List<ARHit> hits) => hits.Clear();

    public Task CheckAvailability() => Task.CompletedTask;

    public Task AddImage(string name, Picture picture, float width)
    {
        var (across, down, pixels) = (picture.Width, picture.Height, picture.ReadPixels());
        hasPictures = true;
        return Task.Run(() => finder.Add(name, across, down, pixels));
    }

    public void Look(Picture view, in Matrix3x2 toScene)
    {
        if (!hasPictures) return;
        if (Time.Frame > watchedIn + 1) watchedSince = Time.Now;
        watchedIn = Time.Frame;
        if (looking is { IsDone: true })
        {
            if (lookedAt >= watchedSince) seen.Note(sightings); // otherwise they belong to an earlier search
            looking = null;
        }
        if (looking is null && Time.Now - lookedAt >= TimeBetweenLooks) LookAnew(view);
        TrackedImagesChanged.Raise(seen.Move(toScene));
    }

    private void LookAnew(Picture view)
    {
        lookedAt = Time.Now;
        var width = Math.Max(1, SheetHeight * view.Width / view.Height);
        if (sheet?.Width != width) sheet = new GreySheet(width, SheetHeight);
        view.ReadBrightness(sheet);
        looking = Loads.Start(Find);
    }

    private bool Find()
    {
        finder.Find(sheet!, sightings);
        return true;
    }
}
