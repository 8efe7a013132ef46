using System.Globalization;
using System.Text.Json;
using Backend;
using Backend.Records;
using Game.Gallery.Requests;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>Something on a page of the gallery, checked and ready to be shown.</summary>
/// <param name="Picture">A small picture as it came; text would weigh three times as much.</param>
internal sealed record GalleryItem(string Id, string Name, byte[] Picture, string SubType = "", long Likes = 0, long Downloads = 0)
{
    /// <summary>Nothing if this is no page of the gallery: an error, or somebody else's login page.</summary>
    public static List<GalleryItem>? ReadPage(byte[] page, bool isForScene)
    {
        try
        {
            return isForScene ? Read<SceneCard>(page, static card => card.scene_id, FromScene) : Read<ObjectCard>(page, static card => card.diy_object_id, FromThing);
        }
        catch (JsonException) { return null; }
    }

    public SceneCard ToRecord() => new()
    {
        scene_id = Id, display_name = DIYSceneCoordinator.SaveNameOf(Name), display_image = BinaryConverter.ConvertBinaryToString(Picture),
        likes = Likes.ToString(CultureInfo.InvariantCulture), downloads = Downloads.ToString(CultureInfo.InvariantCulture),
    };

    public static GalleryItem FromScene(SceneCard card) =>
        new(card.scene_id, DIYSceneCoordinator.SceneNameOf(card.display_name ?? ""), BinaryConverter.ConvertStringToBinary(card.display_image), "", Count(card.likes), Count(card.downloads));

    private static List<GalleryItem>? Read<T>(byte[] page, Func<T, string?> id, Func<T, GalleryItem> convert) where T : class =>
        JsonSerializer.Deserialize<Page<T>>(page, Wire.Json) is not { status: Wire.Success or Wire.Fail } list ? null
            : [.. (list.data ?? []).Where(card => !string.IsNullOrEmpty(id(card))).Select(convert)];

    private static GalleryItem FromThing(ObjectCard card) => new(card.diy_object_id, (card.display_name ?? "").Split(':', '#')[0], BinaryConverter.ConvertStringToBinary(card.display_image), card.sub_type ?? "");

    private static long Count(string? number) => long.TryParse(number, CultureInfo.InvariantCulture, out var count) ? Math.Max(0, count) : 0;
}
