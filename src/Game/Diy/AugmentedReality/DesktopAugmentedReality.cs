using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Vision;
using Game.Diy.Imaging;

namespace Game.Diy.AugmentedReality;

/// <summary>Detects pictures with a desktop's webcam, but no planes: a camera that doesn't move can't measure distances.</summary>
public sealed class DesktopAugmentedReality : IAugmentedReality
{
    private const float SearchInterval = 0.1f; // seconds
    private const int SearchHeight = 480; // pixels; enough for a toy that is held up to the camera, however wide the picture is

    private readonly PictureFinder finder = new();
    private readonly List<DetectedPicture> detectedPictures = [];
    private readonly PictureTracker seen = new();
    private GreyscaleImage? sheet;
    private Load<bool>? currentSearch;
    private double lastSearchTime;
    private double viewStartTime; // when the current search began
    private long lastViewFrame; // the last frame of a search
    private bool hasPictures;

    public event Action<ARState>? StateChanged { add { } remove { } }

    public event Action<TrackedImages>? TrackedImagesChanged;

    public event Action? PlanesChanged { add { } remove { } }

    public ARState State => ARState.Unsupported;

    public bool FindsPictures => ARCamera.IsAvailable;

    public IReadOnlyList<ARPlane> Planes => [];

    public void Raycast(List<ARHit> hits) => hits.Clear();

    public Task CheckAvailability() => Task.CompletedTask;

    public Task AddImage(string name, Picture picture, float width)
    {
        var (across, down, pixels) = (picture.Width, picture.Height, picture.ReadPixels());
        hasPictures = true;
        return Task.Run(() => finder.Add(name, across, down, pixels));
    }

    public void SearchPictures(Picture view, in Matrix3x2 toScene)
    {
        if (!hasPictures) return;
        if (Time.Frame > lastViewFrame + 1) viewStartTime = Time.Now;
        lastViewFrame = Time.Frame;
        if (currentSearch is { IsDone: true })
        {
            if (lastSearchTime >= viewStartTime) seen.ApplySearchResults(detectedPictures); // otherwise they belong to an earlier search
            currentSearch = null;
        }
        if (currentSearch is null && Time.Now - lastSearchTime >= SearchInterval) StartSearch(view);
        TrackedImagesChanged.Raise(seen.Update(toScene));
    }

    private void StartSearch(Picture view)
    {
        lastSearchTime = Time.Now;
        var width = Math.Max(1, SearchHeight * view.Width / view.Height);
        if (sheet?.Width != width) sheet = new GreyscaleImage(width, SearchHeight);
        view.ReadBrightness(sheet);
        currentSearch = Loads.Start(Find);
    }

    private bool Find()
    {
        finder.Find(sheet!, detectedPictures);
        return true;
    }
}
