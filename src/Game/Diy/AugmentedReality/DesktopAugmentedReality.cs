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
    private readonly PictureTracker tracker = new();
    private GreyscaleImage? searchImage;
    private Load<bool>? currentSearch;
    private double lastSearchTime;
    private double viewStartTime; // when the player last began to look through the camera
    private long lastViewFrame; // the last frame in which SearchPictures was called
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
        var pixelWidth = picture.Width;
        var pixelHeight = picture.Height;
        var pixels = picture.ReadPixels();
        hasPictures = true;
        return Task.Run(() => finder.Add(name, pixelWidth, pixelHeight, pixels));
    }

    public void SearchPictures(Picture view, in Matrix3x2 toScene)
    {
        if (!hasPictures) return;
        if (Time.Frame > lastViewFrame + 1) viewStartTime = Time.Now;
        lastViewFrame = Time.Frame;
        if (currentSearch is { IsDone: true })
        {
            // Results from before the camera was closed are ignored.
            if (lastSearchTime >= viewStartTime) tracker.ApplySearchResults(detectedPictures);
            currentSearch = null;
        }
        if (currentSearch is null && Time.Now - lastSearchTime >= SearchInterval) StartSearch(view);
        TrackedImagesChanged.Raise(tracker.Update(toScene));
    }

    private void StartSearch(Picture view)
    {
        lastSearchTime = Time.Now;
        var width = Math.Max(1, SearchHeight * view.Width / view.Height);
        if (searchImage?.Width != width) searchImage = new GreyscaleImage(width, SearchHeight);
        view.ReadBrightness(searchImage);
        currentSearch = Loads.Start(Find);
    }

    private bool Find()
    {
        finder.Find(searchImage!, detectedPictures);
        return true;
    }
}
