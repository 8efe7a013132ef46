using Engine.Drawing;
using Engine.Objects;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.AugmentedReality;

/// <summary>Keeps a picture of each item made since the game started, so that the camera can recognise the item.</summary>
public static class CreateTrackingImages
{
    private static readonly Dictionary<string, string> textureData = [];
    private static readonly Dictionary<string, DiyObjectData> trackingDataMap = [];

    /// <summary>The pictures as PNG data in base64, by the names of the items.</summary>
    public static IReadOnlyDictionary<string, string> TextureData => textureData;

    public static DiyObjectData? Find(string name) => trackingDataMap.TryGetValue(name, out var data) ? data : null;

    /// <summary>Keeps the first picture of an item. Downloaded items are skipped, since the player doesn't have the original.</summary>
    public static void AddImageData(Picture trackingImageTexture, SceneObject createdGO)
    {
        if (!ARAvailabilityInitializer.Service.FindsPictures || createdGO.Get<DIYObject>() is not { } item) return;
        if (UploadedObjectLibrary.IsDownloadedByName(DIYObjectLibrary.GetNameWithoutDeviceId(item.Name), isScene: false)) return;
        textureData.TryAdd(item.Name, Convert.ToBase64String(trackingImageTexture.EncodePng()));
        trackingDataMap[item.Name] = new DiyObjectData(item.Type, item.Name);
    }

    /// <summary>The data needed to create the item again.</summary>
    public readonly record struct DiyObjectData(DiyObjectType diyObjectType, string name);
}
