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
        Require(Sections.Contains(thing.type), "There is no such section");
        Require(IsIdentifier(thing.sub_type), "There is no such kind");
        Require(IsName(thing.display_name) && IsName(thing.diy_object_id), "It needs a name");
        Require(thing.images is { Count: > 0 and <= MaxPictures }, "It needs pictures, but not that many");
        Require(thing.images_data is not null, "Something is missing");
        var pixels = 0L;
        foreach (var picture in thing.images!)
        {
            Require(picture is not null && IsFileName(picture.name), "A picture has a name that can't be");
            pixels += PictureFile.CountPixels(DecodeBase64(picture!.image))
                ?? throw new UploadRejectedException("This is no PNG or JPEG picture of a usual size");
        }
        Require(pixels <= PictureFile.MaxPixelsPerObject, "Its pictures are too large together");
        var thumbnail = await RunDecoding(() => Thumbnails.Make(DecodeBase64(thing.display_image), ObjectThumbnailSize, SKEncodedImageFormat.Png), cancel);
        var body = new Download.ActualDownloadData
        {
            type = thing.type, display_name = thing.display_name, images_data = thing.images_data!,
            image_gallery = [.. thing.images.Select(static picture => new Download.ImageData { name = picture.name, image = picture.image, image_status = 1 })],
        };
        var id = store.Save(
            new Store.Item(Store.Kind.Thing, owner, thing.type, thing.sub_type, thing.display_name, thumbnail, Write(body), []),
            FindIdempotencyKey(thing.user_image_id, idempotencyKey));
        return new ObjectReceipt { status = GalleryProtocol.Success, diy_object_id = id };
    }

    /// <exception cref="UploadRejectedException">The upload is invalid.</exception>
    public async Task<SceneReceipt> StoreScene(SceneUpload scene, string owner, string idempotencyKey, CancellationToken cancel)
    {
        Require(IsName(scene.display_name), "It needs a name");
        Require(SavedRoomCounter.CountThings(DecodeBase64(scene.game_data)) <= SavedRoomCounter.MaxThings, "This is no room, or one with too much in it");
        Require(scene.diy_object_ids is { Count: <= MaxObjects } && scene.diy_object_ids.TrueForAll(IsIdentifier), "It names things that can't be");
        Require(scene.dependency_list is { Count: <= MaxObjects } && scene.dependency_list.TrueForAll(static pack => pack == "" || IsName(pack)), "It names packs that can't be");
        Require(scene.display_image is { Count: <= MaxScreenshots }, "It has too many pictures");
        var pictures = new List<byte[]>();
        foreach (var text in scene.display_image!)
            if (text != "") pictures.Add(await RunDecoding(() => Thumbnails.Make(DecodeBase64(text), ScreenshotSize, SKEncodedImageFormat.Jpeg), cancel));
        var thumbnail = pictures.Count == 0 ? [] : await RunDecoding(() => Thumbnails.Make(pictures[0], SceneThumbnailSize, SKEncodedImageFormat.Jpeg), cancel);
        scene.display_image = []; // screenshots are stored separately and have a request of their own
        var id = store.Save(new Store.Item(Store.Kind.Scene, owner, "Scene", "", scene.display_name, thumbnail, Write(scene), Write(pictures.ConvertAll(Convert.ToBase64String))), FindIdempotencyKey(scene.scene_id, idempotencyKey));
        return new SceneReceipt { status = GalleryProtocol.Success, scene_id = id };
    }

    /// <summary>
    /// Returns the id of the earlier version, or the mark if there is none. Older games send the mark in the field for the id.
    /// </summary>
    private static string FindIdempotencyKey(string? id, string idempotencyKey)
    {
        Require(idempotencyKey == "" || IsName(idempotencyKey), "It has a mark that can't be");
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
        catch (FormatException) { throw new UploadRejectedException("This is no base64"); }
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
        path is { Length: > 0 and <= MaxPathLength } && path[0] != '/' && !path.Any(static letter => char.IsControl(letter) || letter is '\\' or ':') && !path.Split('/').Any(static part => part is "" or "." or "..");
}
