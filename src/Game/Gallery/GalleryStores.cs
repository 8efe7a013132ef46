using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Gallery;

/// <summary>
/// What players made, as it lies among their data. On the map, where houses are given and fetched, no place is open and nobody else knows it.
/// </summary>
internal static class GalleryStores
{
    /// <summary>Keeps the pictures, sizes and names of one kind.</summary>
    public static DIYSerializer StoreOf(DiyObjectType type, SceneObject home) =>
        home.Components.OfType<DIYSerializer>().FirstOrDefault(store => store.imageType == type) ?? home.Add<DIYSerializer>(store => store.imageType = type);

    /// <summary>
    /// The first name from this one on that nothing has, whatever its kind: the gallery's records know things by their names alone.
    /// </summary>
    public static string FindFreeName(string wanted, SceneObject home)
    {
        var taken = Enum.GetValues<DiyObjectType>().SelectMany(type => (StoreOf(type, home).GetAllFiles() ?? [])
            .Select(file => Path.GetFileName(file).Split('_').ElementAtOrDefault(DIYSerializer.IdFieldOf(type)) ?? "").Select(DIYObjectLibrary.GetNameWithoutDeviceId)).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = wanted;
        for (var number = 2; taken.Contains(name) || UploadedObjectLibrary.IsUploaded(name, isScene: false); number++) name = $"{wanted} {number}";
        return name;
    }
}
