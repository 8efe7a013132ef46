using Engine;
using Engine.Drawing;
using Engine.Storage;
using Game.App.Navigation;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

// The files of a scene: NAME.png is the newest picture, NAMEI.png and NAMEII.png are the two before it, NAME_s.png is the thumbnail.
public sealed partial class DIYSceneSerializer
{
    private const string SmallEnding = "_s";
    private static readonly string[] LargeEndings = ["", "I", "II"]; // the newest first

    /// <summary>The pictures that are still being written. Wait for them before reading any.</summary>
    private static Task<bool> pendingWrites = Task.FromResult(true);

    /// <summary>Returns the thumbnail of an own scene, or null if it has none.</summary>
    public static Picture? GetThumbnailTexture(string sceneName) => Read($"{DIYSceneCoordinator.GetSaveName(sceneName)}{SmallEnding}");

    /// <summary>Returns the newest large picture of a scene, or else its thumbnail.</summary>
    public static Picture? GetLatestPicture(string sceneName) =>
        Read(DIYSceneCoordinator.GetSaveName(sceneName)) ?? GetThumbnailTexture(sceneName);

    /// <summary>Returns the large pictures of a scene, the newest first.</summary>
    public static List<Picture> GetDisplayImageTextures(string sceneName) =>
        [.. FindDisplayImages(sceneName).Select(Read).OfType<Picture>()];

    /// <summary>Returns all scene names that would share a picture file with this one, including itself.</summary>
    internal static IEnumerable<string> FindNamesSharingPictures(string sceneName) =>
        LargeEndings.Select(ending => sceneName + ending)
            .Concat(LargeEndings.Skip(1).Where(ending => sceneName.EndsWith(ending, StringComparison.OrdinalIgnoreCase))
                .Select(ending => sceneName[..^ending.Length]));

    public static void RemoveSceneImages(string sceneName)
    {
        foreach (var file in FindDisplayImages(sceneName).Append($"{DIYSceneCoordinator.GetSaveName(sceneName)}{SmallEnding}").ToList())
            SerDes.Delete(GetPath(file));
    }

    /// <summary>
    /// Deletes the large pictures of all scenes that the player can upload, since they may show a character that was deleted.
    /// The menu shows the thumbnails until the next visits. Thumbnails aren't uploaded without a large picture.
    /// </summary>
    public static void RemoveLargePictures()
    {
        foreach (var scene in DIYSceneCoordinator.FindSavedScenes().Where(static scene => !PlaceName.IsReadyMade(scene)))
            foreach (var file in FindDisplayImages(scene)) SerDes.Delete(GetPath(file));
    }

    /// <summary>Whether a scene has a large picture, without which it can't be uploaded.</summary>
    public static bool HasLargePicture(string sceneName)
    {
        pendingWrites.Wait();
        return SerDes.Exists(GetPath(DIYSceneCoordinator.GetSaveName(sceneName)), isPersistentData: true);
    }

    private static IEnumerable<string> FindDisplayImages(string sceneName)
    {
        pendingWrites.Wait();
        return FindLargeFiles(DIYSceneCoordinator.GetSaveName(sceneName))
            .Where(static file => SerDes.Exists(GetPath(file), isPersistentData: true));
    }

    /// <summary>
    /// Returns the names of a scene's large picture files, the newest first. Names that another scene could use, too, are left out,
    /// except that of the newest picture.
    /// </summary>
    private static List<string> FindLargeFiles(string name)
    {
        var others = DIYSceneCoordinator.FindSavedScenes().Select(DIYSceneCoordinator.GetSaveName).Where(other => other != name)
            .SelectMany(static other => LargeEndings.Select(ending => other + ending)).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return [.. LargeEndings.Select(ending => name + ending).Where(file => file == name || !others.Contains(file))];
    }

    private static string GetPath(string file) => $"{DIYSerializer.SAVED_IMAGE_PATH}{file}.png";

    private static Picture? Read(string file)
    {
        pendingWrites.Wait();
        var path = GetPath(file);
        if (!SerDes.Exists(path, isPersistentData: true)) return null;
        var picture = SerDes.DeserializeImageLazily(path);
        if (picture is null) Log.Warning($"Couldn't find the texture at {path}");
        return picture;
    }

    private static void Write(string file, byte[] png) => SerDes.Serialize(GetPath(file), png, SerDes.EncodingType.Binary);

    /// <summary>Saves a picture as the newest one of a scene, and destroys it. Slow, so call it on another thread.</summary>
    /// <returns>Whether the picture was saved.</returns>
    private static bool SaveNewest(Picture picture, string name)
    {
        try
        {
            var large = picture.EncodePng();
            TextureScale.BilinearNonAlloc(picture, ThumbnailWidth, ThumbnailHeight);
            var small = picture.EncodePng();
            picture.Destroy();
            DataFile.MakeFolder(SerDes.EnsureCorrectPath(DIYSerializer.SAVED_IMAGE_PATH));
            var files = FindLargeFiles(name);
            DataFile.WriteTogether(() =>
            {
                for (var i = files.Count - 1; i > 0; i--) // the oldest first, so that none is overwritten before it is copied
                    if (SerDes.Exists(GetPath(files[i - 1]), isPersistentData: true))
                        Write(files[i], SerDes.ReadImage(GetPath(files[i - 1])));
                Write(name, large);
                Write($"{name}{SmallEnding}", small);
            });
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"DIYSceneSerializer: can't save the picture of {name}: {failure.Message}");
            return false;
        }
    }
}
