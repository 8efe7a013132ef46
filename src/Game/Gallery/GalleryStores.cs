using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Picker.Editing;
using Game.Post;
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

    /// <summary>The whole names of all things and people, whatever their kind.</summary>
    public static HashSet<string> FindNames()
    {
        var pictured = DataFile.FilesIn(DataFolder.Resolve(DIYSerializer.SAVED_IMAGE_PATH)).Select(static file => NameIn(Path.GetFileName(file))).OfType<string>();
        var dressed = CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList.Select(static person => person.characterName);
        return pictured.Concat(dressed).ToHashSet(StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>What a thing of the gallery is called here, if it was given from here or fetched before, and is still here.</summary>
    public static string? FindHere(string onlineId)
    {
        if (UploadedObjectLibrary.GetInGameID(onlineId, isScene: false) is not { } key) return null;
        var names = FindNames();
        return new[] { $"{key}#{UserInfo.User_ID}", key }.FirstOrDefault(names.Contains);
    }

    /// <summary>What was fetched, but isn't here any more, can be fetched again: a full disk may never have taken it, or somebody has tidied up among the files.</summary>
    public static void ForgetLost()
    {
        var here = FindNames().Select(DIYObjectLibrary.GetNameWithoutDeviceId).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var key in UploadedObjectLibrary.FetchedThings.Where(key => !here.Contains(key))) UploadedObjectLibrary.DeleteFromLibrary(key, isScene: false);
    }

    /// <summary>The first name from this one on that nothing has: the gallery's records know things by their names alone.</summary>
    /// <param name="others">Names that are taken as well.</param>
    public static string FindFreeName(string wanted, IEnumerable<string> others)
    {
        var taken = FindNames().Select(DIYObjectLibrary.GetNameWithoutDeviceId).Concat(others).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = wanted;
        for (var number = 2; taken.Contains(name) || UploadedObjectLibrary.IsUploaded(name, isScene: false); number++) name = $"{wanted} {number}";
        return name;
    }

    private static string? NameIn(string picture)
    {
        var parts = picture.Split('_');
        return Enum.TryParse<DiyObjectType>(parts[0], out var type) ? parts.ElementAtOrDefault(DIYSerializer.IdFieldOf(type)) : null;
    }
}
