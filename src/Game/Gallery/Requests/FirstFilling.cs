using System.Text;
using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Gallery.Requests;

/// <summary>Homemade things that lie in a new gallery, so that nobody comes into an empty one. They are given like everything else.</summary>
public sealed class FirstFilling : Asset
{
    [Setup] private List<Picture> pictures = [];

    /// <summary>Gives all of them before anybody looks, which takes a second or two: a list that is still growing would seem to end early.</summary>
    internal async Task Give(string address, string key)
    {
        using var web = new HttpClient();
        web.DefaultRequestHeaders.TryAddWithoutValidation(OnlineGalleryConstants.AUTHORIZATION, key);
        foreach (var picture in pictures) await Give(web, address, picture);
    }

    private static async Task Give(HttpClient web, string address, Picture picture)
    {
        var (kind, section, subSection, name) = Describe(picture.Key[(picture.Key.LastIndexOf('/') + 1)..]);
        var image = Convert.ToBase64String(picture.EncodePng());
        var body = JsonSerializer.Serialize(new ObjectUpload
        {
            user_id = 1, type = $"{section}", sub_type = $"{subSection}", diy_object_id = name, display_name = name, display_image = image,
            images = [new UploadedPicture { name = $"{DIYSerializer.SAVED_IMAGE_PATH}{kind}_{name}_20260101000000.png", image = image }], operation_type = nameof(ObjectDataToUpload.ObjectUploadingState.insert),
        }, Wire.Json);
        await web.PostAsync(address + "give-object", new StringContent(body, Encoding.UTF8, OnlineGalleryConstants.JSON));
    }

    /// <summary>"chair-bear" is a chair called "Bear".</summary>
    private static (DiyObjectType, OnlineGalleryGenerator.ObjectType, OnlineGalleryGenerator.SubObjectType, string) Describe(string picture) => picture.Split('-', 2) switch
    {
        ["chair", var name] => (DiyObjectType.Chair, OnlineGalleryGenerator.ObjectType.Furniture, OnlineGalleryGenerator.SubObjectType.Chair, Title(name)),
        ["table", var name] => (DiyObjectType.Table, OnlineGalleryGenerator.ObjectType.Furniture, OnlineGalleryGenerator.SubObjectType.Table, Title(name)),
        ["food", var name] => (DiyObjectType.Edible, OnlineGalleryGenerator.ObjectType.Objects, OnlineGalleryGenerator.SubObjectType.Food, Title(name)),
        ["picture", var name] => (DiyObjectType.StaticBG, OnlineGalleryGenerator.ObjectType.Background, OnlineGalleryGenerator.SubObjectType.BG_Objects, Title(name)),
        _ => (DiyObjectType.Draggable, OnlineGalleryGenerator.ObjectType.Objects, OnlineGalleryGenerator.SubObjectType.Small, Title(picture)),
    };

    private static string Title(string words) => char.ToUpperInvariant(words[0]) + words[1..].Replace('-', ' ');
}
