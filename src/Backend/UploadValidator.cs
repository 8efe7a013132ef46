/*
 * Each upload goes through field checks first, then picture decoding, and Store.Save last, so a
 * rejected one leaves nothing in the store. Failed checks surface as UploadRejectedException,
 * whose message the client sees. Thumbnails.Make is called only through RunDecoding, whose
 * semaphore belongs to the instance, so concurrent requests must share one validator for the limit
 * to hold.
 */
using System.Text.Json;
using Backend.Records;
using SkiaSharp;

namespace Backend;

/// <summary>Validates uploads and stores the valid ones.</summary>
internal sealed class UploadValidator(Store store)
{
    private const int MaxTextLength = 200;
    /// <summary>
    /// Counts the whole path with its folders and slashes, so "a/b.png" has length 7.
    /// </summary>
    private const int MaxPathLength = 300;
    private const int MaxScreenshots = 10;
    private const int MaxListLength = 1000;
    private const int ObjectThumbnailSize = 256;
    private const int SceneThumbnailSize = 320;
    private const int ScreenshotSize = 960;

    /// <summary>
    /// The comparison is case-sensitive: "character" is rejected.
    /// </summary>
    private static readonly string[] ObjectTypes = ["Character", "Objects", "Furniture", "Background"];

    private readonly SemaphoreSlim decodingSlots = new(4); // each decoded picture takes tens of megabytes

    /// <exception cref="UploadRejectedException">The upload is invalid.</exception>
    public async Task<ObjectReceipt> StoreObject(ObjectUpload upload, string owner, string idempotencyKey, CancellationToken cancel)
    {
        Require(ObjectTypes.Contains(upload.type), $"There is no type \"{upload.type}\"");
        // An empty sub_type passes, a null one doesn't; see IsIdentifier.
        Require(IsIdentifier(upload.sub_type), "sub_type contains invalid characters");
        Require(IsName(upload.display_name) && IsName(upload.diy_object_id), "The name is missing or invalid");
        Require(
            upload.images is { Count: > 0 and <= PictureFile.MaxPicturesPerObject },
            $"An object needs 1 to {PictureFile.MaxPicturesPerObject} pictures");
        Require(upload.images_data is not null, "images_data is missing");
        var pixels = 0L;
        foreach (var picture in upload.images!)
        {
            // This must precede the next statement, which dereferences the picture: a list from
            // JSON can contain null.
            Require(picture is not null && IsFileName(picture.name), "A picture has an invalid file name");
            pixels += PictureFile.CountPixels(DecodeBase64(picture!.image))
                ?? throw new UploadRejectedException("A picture is no PNG or JPEG file, or too large");
        }
        Require(pixels <= PictureFile.MaxPixelsPerObject, $"The pictures together exceed {PictureFile.MaxPixelsPerObject} pixels");
        // The base64 is decoded inside the lambda, so that its bytes too are only allocated once a
        // slot is free.
        var thumbnail = await RunDecoding(
            () => Thumbnails.Make(DecodeBase64(upload.display_image), ObjectThumbnailSize, SKEncodedImageFormat.Png), cancel);
        // The pictures keep their uploaded base64 text; only the thumbnail is encoded anew. The
        // sub-type and the thumbnail aren't part of this body and go to the store beside it.
        var body = new Download.ActualDownloadData
        {
            type = upload.type, display_name = upload.display_name, images_data = upload.images_data!,
            image_gallery = upload.images.ConvertAll(
                static picture => new Download.ImageData { name = picture.name, image = picture.image, image_status = 1 }),
        };
        var id = store.Save(
            new Store.Upload(Store.Kind.Thing, owner, upload.type, upload.sub_type, upload.display_name, thumbnail, Serialize(body), []),
            GetIdOrKey(upload.user_image_id, idempotencyKey));
        return new ObjectReceipt { status = GalleryProtocol.Success, diy_object_id = id };
    }

    /// <exception cref="UploadRejectedException">The upload is invalid.</exception>
    public async Task<SceneReceipt> StoreScene(SceneUpload scene, string owner, string idempotencyKey, CancellationToken cancel)
    {
        Require(IsName(scene.display_name), "The name is missing or invalid");
        // If the count is null, the comparison is false and the scene is rejected as well.
        Require(
            SavedRoomCounter.CountItems(DecodeBase64(scene.game_data)) <= SavedRoomCounter.MaxItems,
            $"game_data is no saved room, or contains more than {SavedRoomCounter.MaxItems} items");
        // The pattern rejects a null list before TrueForAll could fail on it; an empty list
        // passes.
        Require(
            scene.diy_object_ids is { Count: <= MaxListLength } && scene.diy_object_ids.TrueForAll(IsIdentifier),
            "diy_object_ids contains an invalid id, or too many");
        // IsName rejects empty text, so empty entries need their own exception here. Null entries
        // still fail.
        Require(
            scene.dependency_list is { Count: <= MaxListLength }
                && scene.dependency_list.TrueForAll(static pack => pack == "" || IsName(pack)),
            "dependency_list contains an invalid name, or too many");
        Require(scene.display_image is { Count: <= MaxScreenshots }, $"A scene can have at most {MaxScreenshots} pictures");
        var pictures = new List<byte[]>();
        foreach (var text in scene.display_image!)
        {
            // Skipped entries leave no gap, so there can be fewer pictures than entries, though in
            // the same order.
            if (text == "") continue;
            pictures.Add(await RunDecoding(
                () => Thumbnails.Make(DecodeBase64(text), ScreenshotSize, SKEncodedImageFormat.Jpeg), cancel));
        }
        // Made from the first screenshot after its reduction, which takes less memory to decode
        // than the upload. An opaque 1920 x 1080 picture becomes 960 x 540 above and 320 x 180
        // here.
        var thumbnail = pictures.Count == 0
            ? [] : await RunDecoding(() => Thumbnails.Make(pictures[0], SceneThumbnailSize, SKEncodedImageFormat.Jpeg), cancel);
        // Must come after the loop that reads the list and before the scene is serialized below.
        // It changes the caller's object.
        scene.display_image = []; // screenshots are stored separately and have a request of their own
        // Without pictures this is an empty JSON array, not zero bytes as for objects.
        var screenshots = Serialize(pictures.ConvertAll(Convert.ToBase64String));
        var id = store.Save(
            new Store.Upload(Store.Kind.Scene, owner, "Scene", "", scene.display_name, thumbnail, Serialize(scene), screenshots),
            GetIdOrKey(scene.scene_id, idempotencyKey));
        return new SceneReceipt { status = GalleryProtocol.Success, scene_id = id };
    }

    /// <summary>
    /// Returns the id of the earlier version, or the idempotency key if there is none. Older games send the key in the field for the id.
    /// </summary>
    private static string GetIdOrKey(string? id, string idempotencyKey)
    {
        // Checked even when an id is present and the key goes unused. An empty key is allowed.
        Require(idempotencyKey == "" || IsName(idempotencyKey), "The idempotency key is invalid");
        return string.IsNullOrEmpty(id) ? idempotencyKey : id;
    }

    private async Task<byte[]> RunDecoding(Func<byte[]> decode, CancellationToken cancel)
    {
        // Waits outside the try block: a cancelled wait took no slot, and releasing one then would
        // raise the limit. Once decoding has begun, cancelling no longer stops it.
        await decodingSlots.WaitAsync(cancel);
        try { return decode(); }
        finally { decodingSlots.Release(); }
    }

    private static byte[] Serialize<T>(T record) => JsonSerializer.SerializeToUtf8Bytes(record, GalleryProtocol.Json);

    private static byte[] DecodeBase64(string? base64)
    {
        // Null becomes an empty array, so the code that reads the bytes has to judge a missing
        // field.
        try { return Convert.FromBase64String(base64 ?? ""); }
        catch (FormatException) { throw new UploadRejectedException("A field contains invalid base64"); }
    }

    private static void Require(bool condition, string message)
    {
        // The compiler can't conclude from this check that a value isn't null, hence the "!" after
        // some calls.
        if (!condition) throw new UploadRejectedException(message);
    }

    private static bool IsName(string? text) => text is { Length: > 0 and <= MaxTextLength } && !text.Any(char.IsControl);

    /// <summary>
    /// All is true for empty text, so "" passes while null fails. "a_1" passes, "a-1" doesn't.
    /// </summary>
    private static bool IsIdentifier(string? text) =>
        text is { Length: <= MaxTextLength } && text.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');

    /// <summary>Whether a path is safe: games write files with these names, which must not lead outside their folder.</summary>
    private static bool IsFileName(string? path) =>
        path is { Length: > 0 and <= MaxPathLength } && path[0] != '/'
            && !path.Any(static letter => char.IsControl(letter) || letter is '\\' or ':')
            && !path.Split('/').Any(static part => part is "" or "." or "..");
}
