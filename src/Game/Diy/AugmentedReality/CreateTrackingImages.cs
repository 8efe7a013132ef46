using Engine.Drawing;
using Engine.Objects;
using Game.Post;
using Game.WorldModel.Made;

namespace Game.Diy.AugmentedReality;

/// <summary>Keeps a picture of everything that was made since the game began. A device that finds it in its camera's view can let the thing stand there; others need none.</summary>
public static class CreateTrackingImages
{
    private static readonly Dictionary<string, string> textureData = [];
    private static readonly Dictionary<string, DiyObjectData> trackingDataMap = [];

    /// <summary>The pictures as PNG in base64, by the names of the things.</summary>
    public static IReadOnlyDictionary<string, string> TextureData => textureData;

    public static DiyObjectData? Find(string name) => trackingDataMap.TryGetValue(name, out var its) ? its : null;

    /// <summary>The first picture of a thing counts. Those from the gallery are others' drawings, which nobody has at home.</summary>
    public static void AddImageData(Picture trackingImageTexture, SceneObject createdGO)
    {
        if (!ARAvailabilityInitializer.Service.FindsPictures || createdGO.Get<DIYObject>() is not { } its) return;
        if (UploadedObjectLibrary.IsDownloadedByName(DIYObjectLibrary.GetNameWithoutDeviceId(its.Name), isScene: false)) return;
        textureData.TryAdd(its.Name, Convert.ToBase64String(trackingImageTexture.EncodePng()));
        trackingDataMap[its.Name] = new DiyObjectData(its.Type, its.Name);
    }

    /// <summary>What it takes to make the thing once more.</summary>
    public readonly record struct DiyObjectData(DiyObjectType diyObjectType, string name);
}
