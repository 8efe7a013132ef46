/*
 * Checks an upload field by field, reduces its pictures, writes the rest as JSON and hands
 * everything to the store. TakeThing and TakeScene keep the same order: checks of the fields,
 * drawing, the check of the mark, and a single call of Keep at the end, so nothing is stored for
 * an upload that is refused here. Refusals come from Demand, from Unpack for bad base64 and from
 * the pixel count. Calls share the store and the semaphore, which limits drawing across all
 * uploads that this instance takes.
 */
using System.Text.Json;
using Backend.Records;
using SkiaSharp;

namespace Backend;

/// <summary>Validates uploads and stores the valid ones.</summary>
internal sealed class Reception(Store store)
{
    private const int LongestText = 200;
    private const int LongestPath = 300;
    private const int MostPictures = 40;
    private const int MostScreenshots = 10;
    /// <summary>
    /// Limits the lists of ids and packs that come with a scene. The things in the room itself have
    /// a separate limit, RoomRecord.MostThings.
    /// </summary>
    private const int MostThings = 1000;
    private const int CardOfThing = 256;
    private const int CardOfScene = 320;
    private const int Screenshot = 960;

    /// <summary>
    /// Compared exactly, including case. "Scene" must stay out of this list, because the program's
    /// listing recognizes scenes by that type.
    /// </summary>
    private static readonly string[] Sections = ["Character", "Objects", "Furniture", "Background"];

    private readonly SemaphoreSlim drawing = new(4); // each decoded picture takes tens of megabytes

    /// <exception cref="Refusal">The upload is invalid.</exception>
    public async Task<ObjectReceipt> TakeThing(ObjectUpload thing, string owner, string mark, CancellationToken cancel)
    {
        Demand(Sections.Contains(thing.type), "There is no such section");
        Demand(IsWord(thing.sub_type), "There is no such kind");
        Demand(IsName(thing.display_name) && IsName(thing.diy_object_id), "It needs a name");
        Demand(thing.images is { Count: > 0 and <= MostPictures }, "It needs pictures, but not that many");
        Demand(thing.images_data is not null, "Something is missing");
        var pixels = 0L;
        foreach (var picture in thing.images!)
        {
            // Folders within the name are allowed: "a/b.png" passes, while "/b.png", "a//b.png"
            // and "../b.png" are refused.
            Demand(picture is not null && IsFileName(picture.name), "A picture has a name that can't be");
            // The count is null above 16,000,000 pixels: a picture of 4000 x 4000 just passes, one
            // of 5000 x 4000 is refused. Pictures that pass alone can still be too large together,
            // hence the sum.
            pixels += PictureFile.CountPixels(Unpack(picture!.image))
                ?? throw new Refusal("This is no PNG or JPEG picture of a usual size");
        }
        Demand(pixels <= PictureFile.MostPixelsOfThing, "Its pictures are too large together");
        // Unpacking happens inside the delegate, so the decoded bytes exist only once a drawing
        // slot is free. A refusal thrown there still releases the slot.
        var card = await Draw(() => Thumbnails.Make(Unpack(thing.display_image), CardOfThing, SKEncodedImageFormat.Png), cancel);
        var body = new Download.ActualDownloadData
        {
            type = thing.type, display_name = thing.display_name, images_data = thing.images_data!,
            image_gallery = [.. thing.images.Select(static picture => new Download.ImageData { name = picture.name, image = picture.image, image_status = 1 })],
        };
        var id = store.Keep(
            new Store.Item(Store.Kind.Thing, owner, thing.type, thing.sub_type, thing.display_name, card, Write(body), []),
            FindMark(thing.user_image_id, mark));
        return new ObjectReceipt { status = Wire.Success, diy_object_id = id };
    }

    /// <exception cref="Refusal">The upload is invalid.</exception>
    public async Task<SceneReceipt> TakeScene(SceneUpload scene, string owner, string mark, CancellationToken cancel)
    {
        Demand(IsName(scene.display_name), "It needs a name");
        // A comparison with null is false, so data that is no room is refused together with rooms
        // above the limit. Exactly 3000 things pass.
        Demand(RoomRecord.CountThings(Unpack(scene.game_data)) <= RoomRecord.MostThings, "This is no room, or one with too much in it");
        Demand(scene.diy_object_ids is { Count: <= MostThings } && scene.diy_object_ids.TrueForAll(IsWord), "It names things that can't be");
        // An empty pack name is accepted here, unlike null, which IsName refuses.
        Demand(scene.dependency_list is { Count: <= MostThings } && scene.dependency_list.TrueForAll(static pack => pack == "" || IsName(pack)), "It names packs that can't be");
        Demand(scene.display_image is { Count: <= MostScreenshots }, "It has too many pictures");
        var pictures = new List<byte[]>();
        // Empty entries are skipped, so the first picture kept may not be the first one sent.
        // Drawing one after the other means that a scene takes one slot at a time.
        foreach (var text in scene.display_image!)
            if (text != "") pictures.Add(await Draw(() => Thumbnails.Make(Unpack(text), Screenshot, SKEncodedImageFormat.Jpeg), cancel));
        // Made from the reduced screenshot, which saves decoding the uploaded picture again. A
        // scene without pictures gets an empty card.
        var card = pictures.Count == 0 ? [] : await Draw(() => Thumbnails.Make(pictures[0], CardOfScene, SKEncodedImageFormat.Jpeg), cancel);
        // Must come before Write(scene) below, or the stored body would contain the uploaded
        // pictures too.
        scene.display_image = []; // screenshots are stored separately and have a request of their own
        var id = store.Keep(new Store.Item(Store.Kind.Scene, owner, "Scene", "", scene.display_name, card, Write(scene), Write(pictures.ConvertAll(Convert.ToBase64String))), FindMark(scene.scene_id, mark));
        return new SceneReceipt { status = Wire.Success, scene_id = id };
    }

    /// <summary>
    /// Returns the id of the earlier version, or the mark if there is none. Older games send the mark in the field for the id.
    /// </summary>
    private static string FindMark(string? id, string mark)
    {
        Demand(mark == "" || IsName(mark), "It has a mark that can't be");
        return string.IsNullOrEmpty(id) ? mark : id;
    }

    private async Task<byte[]> Draw(Func<byte[]> make, CancellationToken cancel)
    {
        // Stays outside the try: a cancelled wait has taken no slot and must not release one.
        // Cancelling has no effect once make is running.
        await drawing.WaitAsync(cancel);
        try { return make(); }
        finally { drawing.Release(); }
    }

    private static byte[] Write<T>(T record) => JsonSerializer.SerializeToUtf8Bytes(record, Wire.Json);

    /// <summary>
    /// A missing field counts as empty and gives an empty array, so it's left to the caller's next
    /// step to judge it.
    /// </summary>
    private static byte[] Unpack(string? base64)
    {
        try { return Convert.FromBase64String(base64 ?? ""); }
        catch (FormatException) { throw new Refusal("This is no base64"); }
    }

    /// <summary>
    /// The compiler doesn't learn from this call that a value isn't null, which is why callers
    /// write "!" afterwards.
    /// </summary>
    private static void Demand(bool isSo, string otherwise)
    {
        if (!isSo) throw new Refusal(otherwise);
    }

    private static bool IsName(string? text) => text is { Length: > 0 and <= LongestText } && !text.Any(char.IsControl);

    /// <summary>
    /// The empty text passes, because All is true for it; null doesn't.
    /// </summary>
    private static bool IsWord(string? text) =>
        text is { Length: <= LongestText } && text.All(static letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');

    /// <summary>Whether a path is safe: games write files with these names, which must not lead outside their folder.</summary>
    private static bool IsFileName(string? path) =>
        path is { Length: > 0 and <= LongestPath } && path[0] != '/' && !path.Any(static letter => char.IsControl(letter) || letter is '\\' or ':') && !path.Split('/').Any(static part => part is "" or "." or "..");
}
