using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.WorldModel.DiyObjects;

namespace Game.Gallery;

/// <summary>
/// Finds the files of everything that players made. Works without an open place, because houses are uploaded and downloaded on the map.
/// </summary>
internal static class OwnCreations
{
    /// <summary>Returns the component that saves pictures, sizes and names of one type, and adds it if it is missing.</summary>
    public static DIYSerializer GetSerializer(DiyObjectType type, SceneObject host) =>
        host.Components.OfType<DIYSerializer>().FirstOrDefault(store => store.imageType == type)
            ?? host.Add<DIYSerializer>(store => store.imageType = type);

    /// <summary>Returns the full names of all objects and characters.</summary>
    public static HashSet<string> FindNames()
    {
        var photoNames = DataFile.FilesIn(DataFolder.Resolve(DIYSerializer.SAVED_IMAGE_PATH))
            .Select(static file => FindName(Path.GetFileName(file))).OfType<string>();
        var presetNames = CreateCharacterFromBase.PresetCharacterSaveDataList.Deserialize().saveDataList.Select(
            static character => character.characterName);
        return photoNames.Concat(presetNames).ToHashSet(StringComparer.OrdinalIgnoreCase);
    }

    /// <summary>Returns the name of an uploaded or downloaded object, or null if it doesn't exist here.</summary>
    public static string? FindLocalName(string onlineId)
    {
        if (UploadedObjectLibrary.GetInGameID(onlineId, isScene: false) is not { } key) return null;
        var names = FindNames();
        return new[] { $"{key}#{UserInfo.User_ID}", key }.FirstOrDefault(names.Contains)
            // Earlier versions gave some dressed characters a number after "#".
            ?? names.FirstOrDefault(name => DIYObjectLibrary.GetNameWithoutDeviceId(name) == key);
    }

    /// <summary>
    /// Allows downloaded objects to be downloaded again if their files are missing, because the disk was full or somebody has deleted them.
    /// </summary>
    public static void RemoveMissingEntries()
    {
        var existingKeys = FindNames().Select(DIYObjectLibrary.GetNameWithoutDeviceId).ToHashSet(StringComparer.OrdinalIgnoreCase);
        foreach (var key in UploadedObjectLibrary.DownloadedObjectKeys.Where(key => !existingKeys.Contains(key)))
            UploadedObjectLibrary.DeleteFromLibrary(key, isScene: false);
    }

    /// <summary>Returns the wanted name, with a number if it is taken. Uploads are registered by names alone.</summary>
    /// <param name="others">Further names that are taken.</param>
    public static string FindFreeName(string wanted, IEnumerable<string> others)
    {
        var taken = FindNames().Select(DIYObjectLibrary.GetNameWithoutDeviceId).Concat(others).ToHashSet(StringComparer.OrdinalIgnoreCase);
        var name = wanted;
        for (var number = 2; taken.Contains(name) || UploadedObjectLibrary.IsUploaded(name, isScene: false); number++)
            name = $"{wanted} {number}";
        return name;
    }

    private static string? FindName(string picture)
    {
        var parts = picture.Split('_');
        return Enum.TryParse<DiyObjectType>(parts[0], out var type) ? parts.ElementAtOrDefault(DIYSerializer.GetIdPartIndex(type)) : null;
    }
}
