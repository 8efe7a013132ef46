using System.Text.Json;
using Backend.Records;
using SkiaSharp;

namespace Backend;

/// <summary>Validates uploads and stores the valid ones.</summary>
internal sealed class UploadValidator(Store store)
{
    private const int MaxTextLength = 200;
    private const int MaxPathLength = 300;
    private const int MaxPictures = 40;
    private const int MaxScreenshots = 10;
    private const int MaxObjects = 1000;
    private const int ObjectThumbnailSize = 256;
    private const int SceneThumbnailSize = 320;
    private const int ScreenshotSize = 960;

    private static readonly string[] Sections = ["Character", "Objects", "Furniture", "Background"];

    private readonly SemaphoreSlim decodingSlots = new(4); // each decoded picture takes tens of megabytes

    /// <exception cref="UploadRejectedException">The upload is invalid.</exception>
    public async Task<ObjectReceipt> StoreObject(ObjectUpload thing, string owner, string idempotencyKey, CancellationToken cancel)
    {
        Require(Sections.Contains(thing.type), $"There is no section \"{thing.type}\"");
        Require(IsIdentifier(thing.sub_type), "The kind contains invalid characters");
        Require(IsName(thing.display_name) && IsName(thing.diy_object_id), "The name is missing or invalid");
        Require(thing.images is { Count: > 0 and <= MaxPictures }, $"An object needs 1 to {MaxPictures} pictures");
        Require(thing.images_data is not null, "images_data is missing");
        var pixels = 0L;
        foreach (var picture in thing.images!)
        {
            Require(picture is not null && IsFileName(picture.name), "A picture has an invalid file name");
            pixels += PictureFile.CountPixels(DecodeBase64(picture!.image))
                ?? throw new UploadRejectedException("A picture is no PNG or JPEG file, or too large");
        }
        Require(pixels <= PictureFile.MaxPixelsPerObject, $"The pictures together exceed {PictureFile.MaxPixelsPerObject} pixels");
        var thumbnail = await RunDecoding(
            () => Thumbnails.Make(DecodeBase64(thing.display_image), ObjectThumbnailSize, SKEncodedImageFormat.Png), cancel);
        var body = new Download.ActualDownloadData
        {
            type = thing.type, display_name = thing.display_name, images_data = thing.images_data!,
            image_gallery = thing.images.ConvertAll(
                static picture => new Download.ImageData { name = picture.name, image = picture.image, image_status = 1 }),
        };
        var id = store.Save(
            new Store.Item(Store.Kind.Thing, owner, thing.type, thing.sub_type, thing.display_name, thumbnail, Write(body), []),
            GetIdOrKey(thing.user_image_id, idempotencyKey));
        return new ObjectReceipt { status = GalleryProtocol.Success, diy_object_id = id };
    }

    /// <exception cref="UploadRejectedException">The upload is invalid.</exception>
    public async Task<SceneReceipt> StoreScene(SceneUpload scene, string owner, string idempotencyKey, CancellationToken cancel)
    {
        Require(IsName(scene.display_name), "The name is missing or invalid");
        Require(
            SavedRoomCounter.CountThings(DecodeBase64(scene.game_data)) <= SavedRoomCounter.MaxThings,
            $"game_data is no saved room, or contains more than {SavedRoomCounter.MaxThings} things");
        Require(
            scene.diy_object_ids is { Count: <= MaxObjects } && scene.diy_object_ids.TrueForAll(IsIdentifier),
            "diy_object_ids contains an invalid id, or too many");
        Require(
            scene.dependency_list is { Count: <= MaxObjects }
                && scene.dependency_list.TrueForAll(static pack => pack == "" || IsName(pack)),
            "dependency_list contains an invalid name, or too many");
        Require(scene.display_image is { Count: <= MaxScreenshots }, $"A scene can have at most {MaxScreenshots} pictures");
        var pictures = new List<byte[]>();
        foreach (var text in scene.display_image!)
        {
            if (text == "") continue;
            pictures.Add(await RunDecoding(
                () => Thumbnails.Make(DecodeBase64(text), ScreenshotSize, SKEncodedImageFormat.Jpeg), cancel));
        }
        var thumbnail = pictures.Count == 0
            ? [] : await RunDecoding(() => Thumbnails.Make(pictures[0], SceneThumbnailSize, SKEncodedImageFormat.Jpeg), cancel);
        scene.display_image = []; // screenshots are stored separately and have a request of their own
        var screenshots = Write(pictures.ConvertAll(Convert.ToBase64String));
        var id = store.Save(
            new Store.Item(Store.Kind.Scene, owner, "Scene", "", scene.display_name, thumbnail, Write(scene), screenshots),
            GetIdOrKey(scene.scene_id, idempotencyKey));
        return new SceneReceipt { status = GalleryProtocol.Success, scene_id = id };
    }

    /// <summary>
    /// Returns the id of the earlier version, or the idempotency key if there is none. Older games send the key in the field for the id.
    /// </summary>
    private static string GetIdOrKey(string? id, string idempotencyKey)
    {
        Require(idempotencyKey == "" || IsName(idempotencyKey), "The idempotency key is invalid");
        return string.IsNullOrEmpty(id) ? idempotencyKey : id;
    }

    private async Task<byte[]> RunDecoding(Func<byte[]> decode, CancellationToken cancel)
    {
        await decodingSlots.WaitAsync(cancel);
        try { return decode(); }
        finally { decodingSlots.Release(); }
    }

    private static byte[] Write<T>(T record) => JsonSerializer.SerializeToUtf8Bytes(record, GalleryProtocol.Json);

    private static byte[] DecodeBase64(string? base64)
    {
        try { return Convert.FromBase64String(base64 ?? ""); }
        catch (FormatException) { throw new UploadRejectedException("A field contains invalid base64"); }
    }

    private static void Require(bool condition, string message)
    {
        if (!condition) throw new UploadRejectedException(message);
    }

    private static bool IsName(string? text) => text is { Length: > 0 and <= MaxTextLength } && !text.Any(char.IsControl);

    private static bool IsIdentifier(string? text) =>
        text is { Length: <= MaxTextLength } && text.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');

    /// <summary>Whether a path is safe: games write files with these names, which must not lead outside their folder.</summary>
    private static bool IsFileName(string? path) =>
        path is { Length: > 0 and <= MaxPathLength } && path[0] != '/'
            && !path.Any(static letter => char.IsControl(letter) || letter is '\\' or ':')
            && !path.Split('/').Any(static part => part is "" or "." or "..");
}
