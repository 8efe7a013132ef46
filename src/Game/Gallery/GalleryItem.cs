using System.Globalization;
using System.Text.Json;
using Backend;
using Backend.Records;
using Game.GalleryClient;
using Game.UserScenes;

namespace Game.Gallery;

/// <summary>An object or scene on a page of the gallery, validated and ready to be shown.</summary>
/// <param name="Picture">A small picture as a file: as text, it would take three times the memory.</param>
/// <param name="Address">The picture's address, if the page doesn't contain the picture itself.</param>
internal sealed record GalleryItem(
    string Id, string Name, byte[] Picture, string Address, string SubType = "", long Likes = 0, long Downloads = 0)
{
    /// <summary>Returns null if this is no page of the gallery, but an error or the login page of a hotel.</summary>
    public static List<GalleryItem>? ReadPage(byte[] page, bool isForScene)
    {
        try
        {
            return isForScene
                ? Read(JsonSerializer.Deserialize<GalleryForSceneInfo>(page, GalleryProtocol.Json), static card => card.scene_id, FromScene)
                : Read(JsonSerializer.Deserialize<GalleryInfo>(page, GalleryProtocol.Json), static card => card.diy_object_id, FromObject);
        }
        catch (JsonException) { return null; }
    }

    public bool HasSamePicture(GalleryItem other) => Address == other.Address && Picture.AsSpan().SequenceEqual(other.Picture);

    public GallerySceneData ToRecord() => new()
    {
        scene_id = Id, display_name = DIYSceneCoordinator.GetSaveName(Name),
        display_image = Picture.Length > 0 ? BinaryConverter.ConvertBinaryToString(Picture) : Address,
        likes = Likes.ToString(CultureInfo.InvariantCulture), downloads = Downloads.ToString(CultureInfo.InvariantCulture),
    };

    public static GalleryItem FromScene(GallerySceneData card)
    {
        var (picture, address) = FindPicture(card.display_image);
        return new(
            card.scene_id, DIYSceneCoordinator.GetSceneName(card.display_name ?? ""), picture, address, "",
            Count(card.likes), Count(card.downloads));
    }

    private static GalleryItem FromObject(Backend.Records.Gallery card)
    {
        var (picture, address) = FindPicture(card.display_image);
        return new(card.diy_object_id, (card.display_name ?? "").Split(':', '#')[0], picture, address, card.sub_type ?? "");
    }

    private static List<GalleryItem>? Read<T>(Page<T>? page, Func<T, string?> getId, Func<T, GalleryItem> convert)
    {
        if (page is null) return null;
        if (page is not { status: not GalleryProtocol.Fail, data: { } cards }) return [];
        return [.. cards.Where(card => !string.IsNullOrEmpty(getId(card))).Select(convert)];
    }

    private static (byte[] Picture, string Address) FindPicture(string? text) =>
        PNGDownloader.IsAddress(text ?? "") ? ([], text!) : (BinaryConverter.ConvertStringToBinary(text), "");

    private static long Count(string? number) =>
        long.TryParse(number, CultureInfo.InvariantCulture, out var count) ? Math.Max(0, count) : 0;
}
