/*
 * Hands the pictures kept by CreateTrackingImages to the augmented reality service, then shows the
 * matching item wherever the service reports one. CreateLibrary runs once at the start, behind the
 * loading screen, and subscribes to the service's changes only after the last picture was handled.
 * From then on OnTrackedImagesChanged drives everything: Place creates an item at its first
 * detection, and later detections move the cached one. Both dictionaries are keyed by item name,
 * which is also the name under which the picture is registered.
 */
using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.AugmentedReality;

/// <summary>Searches for the pictures of all items that were made, and shows each item where its picture is detected.</summary>
public sealed class ImageRecognitionCreator : Component
{
    private const float CameraStartDelay = 10; // seconds until the camera is ready
    private const float PictureWidth = 0.1f; // metres

    [Setup] private Vector3 scaleFactor = Vector3.One; // of items shown on their pictures
    [Setup] private Label? positionUpdating;
    [Setup] private Label? trackingStatus;
    [Setup] private bool debug;
    [Setup] private SceneObject? debugArea; // shown until a picture is detected
    [Setup] private LoadingScreen loadingScreen = null!;
    [Setup] private SceneObject canvas = null!;

    private readonly Dictionary<string, SceneObject> gameObjectCache = [];
    private readonly Dictionary<string, Vector3> gameObjectScaleMap = []; // the original scales, by item name

    private static IAugmentedReality Service => ARAvailabilityInitializer.Service;

    protected override void OnStarted()
    {
        loadingScreen.Object.Active = true;
        canvas.Active = false;
        World.Preparations.Add(this);
        StartRoutine(CreateLibrary());
    }

    /// <summary>
    /// The service is reached through a static property and doesn't belong to this component, so it
    /// would go on calling the handler if it stayed subscribed.
    /// </summary>
    protected override void OnDisabled() => Service.TrackedImagesChanged -= OnTrackedImagesChanged;

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object);

    /// <summary>Hides all items and restores their original scales.</summary>
    [Operation]
    public void ResetTheZSortIndex()
    {
        foreach (var (name, item) in gameObjectCache)
        {
            // A destroyed item stays in the cache until Place replaces it, so it has to be skipped
            // here.
            if (item.IsDestroyed) continue;
            item.Get<Base>()?.TurnOnZIndexAutoSort();
            item.Active = false;
            item.LocalScale = gameObjectScaleMap[name];
        }
    }

    private IEnumerator<Wait> CreateLibrary()
    {
        yield return Wait.Seconds(CameraStartDelay);
        var count = 0;
        foreach (var (name, base64) in CreateTrackingImages.TextureData)
        {
            // Data that can't be decoded as a picture is skipped, and its item is never shown.
            if (Picture.FromFile(Convert.FromBase64String(base64)) is not { } picture) continue;
            TextureMemoryManager.Add(picture, Object);
            // Waiting here adds the pictures one after another, each over as many frames as it
            // needs.
            var adding = Loads.Follow(AddImage(name, picture));
            yield return adding;
            if (adding.Result) count++;
            if (debug) Log.Info($"ReferenceImageLibrary count{count}");
        }
        World.Preparations.Remove(this);
        loadingScreen.AnimateHide();
        canvas.Active = true;
        Service.TrackedImagesChanged += OnTrackedImagesChanged;
    }

    /// <summary>Returns false if the device can't use the picture; its item is never shown then.</summary>
    private static async Task<bool> AddImage(string name, Picture picture)
    {
        try { await Service.AddImage(name, picture, PictureWidth); }
        catch (Exception failure) when (failure is InvalidOperationException or NotSupportedException) { return false; }
        return true;
    }

    private void OnTrackedImagesChanged(TrackedImages images)
    {
        foreach (var image in images.Added) Place(image);
        foreach (var image in images.Updated)
        {
            positionUpdating?.Text = $"{image.Position}";
            trackingStatus?.Text = $"{image.Name} {image.State}";
            Place(image);
        }
        // Lost items are only hidden. They stay cached, so the next detection shows the same
        // object again.
        foreach (var image in images.Removed) gameObjectCache.GetValueOrDefault(image.Name).Show(false);
    }

    private void Place(TrackedImages.Image image)
    {
        // If the item can't be created, nothing is cached, and the next update of the picture
        // tries again.
        if (CreateTrackingImages.Find(image.Name) is not { } data
            || (gameObjectCache.GetValueOrDefault(data.name).Alive() ?? CreateItem(data)) is not { } item)
            return;
        item.Position = image.Position;
        item.LocalScale = scaleFactor;
        item.Active = true;
        debugArea?.Active = false;
    }

    private SceneObject? CreateItem(CreateTrackingImages.DiyObjectData data)
    {
        if (DiyCreatorList.Create(data.diyObjectType, data.name) is not { } item) return null;
        // Must be read before Place overwrites the scale. An item of scale 2 is shown at
        // scaleFactor, say 1, and ResetTheZSortIndex gives it back its 2.
        gameObjectScaleMap[data.name] = item.LocalScale;
        return gameObjectCache[data.name] = item;
    }
}
