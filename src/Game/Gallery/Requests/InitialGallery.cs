using System.Net;
using System.Text;
using System.Text.Json;
using Backend;
using Backend.Records;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Storing;
using Game.Diy.People;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;
using static Game.Gallery.OnlineGalleryGenerator;

namespace Game.Gallery.Requests;

/// <summary>The objects, characters and rooms in a new gallery, so that it isn't empty. They are uploaded like those of players.</summary>
public sealed class InitialGallery : Asset
{
    [Setup] private List<Picture> pictures = [];
    [Setup] private List<Picture> holdables = []; // items that characters can hold
    [Setup] private List<Picture> faces = []; // of characters with paper bodies
    [Setup] private List<InitialCharacter> people = [];
    [Setup] private List<InitialScene> scenes = [];

    /// <summary>
    /// Prepares everything, one piece per frame, and then passes on a function that uploads it to an address, with an authorization.
    /// </summary>
    internal IEnumerator<Wait> Prepare(Action<Func<string, string, Task>> onReady)
    {
        var sceneUploads = new List<Func<SceneUpload>>();
        var characterUploads = new List<Func<ObjectUpload>>();
        foreach (var scene in scenes)
        {
            sceneUploads.Add(scene.Pack());
            yield return Wait.Frame;
        }
        foreach (var character in people)
        {
            characterUploads.Add(character.Pack());
            yield return Wait.Frame;
        }
        onReady((address, authorization) => UploadAll(address, authorization, sceneUploads, characterUploads));
    }

    /// <summary>Uploads everything before the first page is requested: a list that is still growing would seem to end early.</summary>
    private async Task UploadAll(
        string address, string authorization, List<Func<SceneUpload>> sceneUploads, List<Func<ObjectUpload>> characterUploads)
    {
        // A school's proxy can't reach the gallery, which runs on this computer.
        using var web = new HttpClient(new SocketsHttpHandler { UseProxy = false });
        web.DefaultRequestHeaders.TryAddWithoutValidation(OnlineGalleryConstants.AUTHORIZATION, authorization);
        foreach (var scene in Encode(sceneUploads)) await Send(web, address + "give-scene", scene);
        var objects = faces.Select(static face => Pack(face, AsFace))
            .Concat(characterUploads)
            .Concat(holdables.Select(static picture => Pack(picture, AsHoldable)))
            .Concat(pictures.Select(static picture => Pack(picture, static description => description)));
        foreach (var upload in Encode(objects)) await Send(web, address + "give-object", upload);
    }

    /// <summary>Creates the uploads in parallel, because encoding pictures takes nearly all of the time.</summary>
    private static IEnumerable<T> Encode<T>(IEnumerable<Func<T>> uploads) =>
        uploads.AsParallel().AsOrdered().Select(static upload => upload());

    private static async Task Send<T>(HttpClient web, string address, T upload)
    {
        using var reply = await web.PostAsync(
            address, new StringContent(JsonSerializer.Serialize(upload, GalleryProtocol.Json), Encoding.UTF8, OnlineGalleryConstants.JSON));
        // The disk may be full.
        if (reply.StatusCode >= HttpStatusCode.InternalServerError)
            throw new IOException($"The gallery can't store the initial uploads: status {(int)reply.StatusCode}");
    }

    private static Description AsHoldable(Description description) =>
        description with { Kind = DiyObjectType.Holdable, SubSection = SubObjectType.Large };

    private static Description AsFace(Description description) =>
        description with { Kind = DiyObjectType.MultiCharacterMask3, Section = ObjectType.Character, SubSection = SubObjectType.Outline };

    private static Func<ObjectUpload> Pack(Picture picture, Func<Description, Description> adjust) =>
        () => Pack(picture, adjust(Describe(picture)));

    private static ObjectUpload Pack(Picture picture, Description description)
    {
        var image = BinaryConverter.ConvertTextureToBase64(picture);
        var name = description.Kind == DiyObjectType.MultiCharacterMask3
            ? $"{(int)V3B.Preset.Medium}_{description.Name}_{CreateCharacterFromImages.BodyPartLabels.Head}" : description.Name;
        var fileName = $"{DIYSerializer.SAVED_IMAGE_PATH}{description.Kind}_{name}_20260101000000.png";
        return new ObjectUpload
        {
            user_id = 1, type = $"{description.Section}", sub_type = $"{description.SubSection}",
            diy_object_id = description.Name, display_name = description.Name, display_image = image,
            images = [new UploadedPicture { name = fileName, image = image }],
            operation_type = nameof(ObjectDataToUpload.ObjectUploadingState.insert),
        };
    }

    /// <summary>Derives type and name from the file name: "chair-bear" is a chair called "Bear".</summary>
    private static Description Describe(Picture picture)
    {
        var file = picture.Key[(picture.Key.LastIndexOf('/') + 1)..];
        return file.Split('-', 2) switch
        {
            ["chair", var name] => new(DiyObjectType.Chair, ObjectType.Furniture, SubObjectType.Chair, Title(name)),
            ["table", var name] => new(DiyObjectType.Table, ObjectType.Furniture, SubObjectType.Table, Title(name)),
            ["food", var name] => new(DiyObjectType.Edible, ObjectType.Objects, SubObjectType.Food, Title(name)),
            ["picture", var name] => new(DiyObjectType.StaticBG, ObjectType.Background, SubObjectType.BG_Objects, Title(name)),
            _ => new(DiyObjectType.Draggable, ObjectType.Objects, SubObjectType.Small, Title(file)),
        };
    }

    private static string Title(string words) => char.ToUpperInvariant(words[0]) + words[1..].Replace('-', ' ');

    private sealed record Description(DiyObjectType Kind, ObjectType Section, SubObjectType SubSection, string Name);
}
