/*
 * Turns a character and its clothes, both set up beforehand, into an upload for the gallery. Pack
 * does the work in two steps: it takes the portrait and collects the description at once, and
 * leaves encoding and assembly to the function it returns. InitialGallery calls Pack once per
 * frame and runs the returned functions later, in parallel.
 */
using Backend.Records;
using Engine.Objects;
using Game.App.Storing;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.WorldModel.DiyObjects;

namespace Game.Gallery.Requests;

/// <summary>A dressed character that a new gallery contains.</summary>
public sealed class InitialCharacter
{
    /// <summary>
    /// Used as the gallery id, the shown name, the id of the clothes and part of the file name.
    /// </summary>
    [Setup] private string name = "";
    [Setup] private Character silhouette = null!;
    [Setup] private string top = "";
    [Setup] private string pants = "";
    [Setup] private string shoes = "";
    [Setup] private string hair = "";
    [Setup] private string hat = "";
    [Setup] private string skinColor = "";
    [Setup] private string hairColor = "";

    /// <summary>Takes the character's picture, and returns a function that creates the upload on any thread.</summary>
    internal Func<ObjectUpload> Pack()
    {
        var clothes = new CustomizationSerializer.CharacterData
        {
            id = name, t = top, p = pants, s = shoes, h = hair, e = hat, sc = skinColor, hc = hairColor,
        };
        var picture = CharacterPortrait.Take(silhouette, clothes);
        // The clothes become text inside a description that later becomes text itself, so
        // SaveDressedCharacter has to parse twice.
        var description = new CreateObjectUploadData.PresetCharacterUploadData
        {
            presetCharacterSaveData = new() { characterName = name, presetName = silhouette.GetName() },
            customizationData = SerDes.ToText(clothes),
        };
        return () =>
        {
            var image = BinaryConverter.ConvertTextureToBase64(picture);
            // SaveDownloadedObjects.FindType reads the kind from the part before the first
            // underscore.
            var fileName = $"{DiyObjectType.PresetCharacter}_{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}_20260101000000.png";
            return new ObjectUpload
            {
                user_id = 1, type = nameof(OnlineGalleryGenerator.ObjectType.Character),
                sub_type = nameof(OnlineGalleryGenerator.SubObjectType.Preset_Character),
                diy_object_id = name, display_name = name, display_image = image, images_data = SerDes.ToText(description),
                operation_type = nameof(ObjectDataToUpload.ObjectUploadingState.insert),
                images = [new UploadedPicture { name = DIYSerializer.SAVED_IMAGE_PATH + fileName, image = image }],
            };
        };
    }
}
