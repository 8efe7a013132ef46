using Engine;
using Engine.Drawing;
using Engine.Storage;
using Game.App.Storing;
using Game.Diy.Imaging;
using Game.WorldModel.Made;

namespace Game.UserScenes;

// The files: NAME.png is the newest picture, NAMEI.png and NAMEII.png are those before, NAME_s.png is small.
public sealed partial class DIYSceneSerializer
{
    private const string SmallEnding = "_s";
    private static readonly string[] LargeEndings = ["", "I", "II"]; // the newest first

    /// <summary>Pictures on their way to the disk. Whoever wants to see some waits for them.</summary>
    private static Task<bool> filing = Task.FromResult(true);

    /// <summary>The small picture of one of the player's own scenes, by the scene's name.</summary>
    public static Picture? GetThumbnailTexture(string sceneName) => Read($"{DIYSceneCoordinator.SaveNameOf(sceneName)}{SmallEnding}");

    /// <summary>What a scene looked like last: the newest large picture, else the small one.</summary>
    public static Picture? GetLatestPicture(string sceneName) => Read(DIYSceneCoordinator.SaveNameOf(sceneName)) ?? GetThumbnailTexture(sceneName);

    /// <summary>The large pictures, the newest first.</summary>
    public static List<Picture> GetDisplayImageTextures(string sceneName) => [.. FindDisplayImages(sceneName).Select(Read).OfType<Picture>()];

    /// <summary>All names with which a scene would have a picture's file in common with this one; its own is among them.</summary>
    internal static IEnumerable<string> FindNamesThatShare(string sceneName) =>
        LargeEndings.Select(ending => sceneName + ending).Concat(LargeEndings.Skip(1).Where(ending => sceneName.EndsWith(ending, StringComparison.OrdinalIgnoreCase)).Select(ending => sceneName[..^ending.Length]));

    public static void RemoveSceneImages(string sceneName)
    {
        foreach (var file in FindDisplayImages(sceneName).Append($"{DIYSceneCoordinator.SaveNameOf(sceneName)}{SmallEnding}").ToList()) SerDes.Delete(PathOf(file));
    }

    private static IEnumerable<string> FindDisplayImages(string sceneName)
    {
        filing.Wait();
        return FindLargeFiles(DIYSceneCoordinator.SaveNameOf(sceneName)).Where(static file => SerDes.Exists(PathOf(file), isPersistentData: true));
    }

    /// <summary>Where a scene's large pictures lie. Some scenes are called like an older picture of another one: what both could mean belongs to neither, and the newest to the one that is called so.</summary>
    private static List<string> FindLargeFiles(string name)
    {
        var others = DIYSceneCoordinator.FindSavedScenes().Select(DIYSceneCoordinator.SaveNameOf).Where(other => other != name)
            .SelectMany(static other => LargeEndings.Select(ending => other + ending)).ToHashSet(StringComparer.OrdinalIgnoreCase);
        return [.. LargeEndings.Select(ending => name + ending).Where(file => file == name || !others.Contains(file))];
    }

    private static string PathOf(string file) => $"{DIYSerializer.SAVED_IMAGE_PATH}{file}.png";

    private static Picture? Read(string file)
    {
        filing.Wait();
        var path = PathOf(file);
        if (!SerDes.Exists(path, isPersistentData: true)) return null;
        var picture = SerDes.FindImage(path);
        if (picture is null) Log.Warning($"Couldn't find the texture at {path}");
        return picture;
    }

    private static void Write(string file, byte[] png) => SerDes.Serialize(PathOf(file), png, SerDes.EncodingType.Binary);

    /// <summary>Makes a picture the newest one of a scene. It takes a while, so another thread does it.</summary>
    /// <returns>Whether it could be kept.</returns>
    private static bool File(Picture picture, string name)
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
                for (var i = files.Count - 1; i > 0; i--) // the oldest first: each is read as it was
                    if (SerDes.Exists(PathOf(files[i - 1]), isPersistentData: true)) Write(files[i], DataFile.Read(SerDes.EnsureCorrectPath(PathOf(files[i - 1]))));
                Write(name, large);
                Write($"{name}{SmallEnding}", small);
            });
            return true;
        }
        catch (Exception failure) when (failure is IOException or UnauthorizedAccessException)
        {
            Log.Error($"The picture of {name} can't be kept: {failure.Message}");
            return false;
        }
    }
}
