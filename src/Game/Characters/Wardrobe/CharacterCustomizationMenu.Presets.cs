using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Behaviours.Looks;
using Game.Picker.People;
using Game.WorldModel.DiyObjects;

namespace Game.Characters.Wardrobe;

// Dressing a new character, which gets its name only afterwards. Until then, its clothes are saved under the name of its template.
public sealed partial class CharacterCustomizationMenu
{
    private const int PortraitSize = 256;

    private static readonly Vector3 PhotoPosition = new(0, 500, 0); // far away from everything else

    [Setup] private SceneObject? confirmPresetButton;
    [Setup] private SceneObject? nextPersonButton; // hidden for a new character, which would be lost without a name

    private readonly HashSet<string> presetCharacterNameList = [];
    private Character? tempPresetCharacter;
    private Action<Picture>? Callback;

    /// <summary>Registers a character that the player has dressed and named, so that it can be dressed again.</summary>
    public void AddPresetCharacterName(string characterName)
    {
        if (!presetCharacterNameList.Add(characterName)
            || DIYObjectLibrary.Instance?.GetPresetCharacter(characterName)?.Get<Character>() is not { } character)
            return;
        if (character.Get<CharacterCustomizer>()?.CharacterCustomizationData is { } clothes)
            characterNameToSkinsDBMap[characterName] = GetSkinsDBs(clothes);
        Object.FindBelow<CharacterEditor>(inactiveToo: true)?.AddCharacter(character);
    }

    /// <summary>Opens the dressing room for a new character that has no name yet.</summary>
    public void ShowPresetCharacter(Character character)
    {
        DiscardNewCharacter();
        tempPresetCharacter = character;
        CustomizationDelegate.SelectCharacterFromObjectPicker(character.GetName());
        ShowPresetButton(true);
    }

    public void FinalizePresetCharacter(string characterName)
    {
        AddPresetCharacterName(characterName);
        ShowPresetButton(false);
    }

    /// <param name="callback">Called with a picture of the new character when the player has finished dressing it.</param>
    public void RegisterConfirmCallback(Action<Picture> callback) => Callback = callback;

    public void DeregisterConfirmCallback(Action<Picture> callback) => Callback = null;

    /// <summary>Called when the player has finished dressing the new character.</summary>
    [Operation]
    public void TakeScreenshot()
    {
        if (tempPresetCharacter is { } character
            && Photograph(character, Serializer.GetCustomizationData(character.GetName())) is { } picture)
            OnDisplayImageTaken(picture);
    }

    /// <summary>Takes a picture of a character in these clothes, from head to foot.</summary>
    internal static Picture? Photograph(Character character, CustomizationSerializer.CharacterData? clothes)
    {
        if (Camera.Main is not { } camera) return null;
        var photoParent = new SceneObject("Photo") { Position = PhotoPosition };
        var characterPreview = ObjectPreview.Make(
            character.Object, photoParent, keep: static part => part is CharacterCustomizer or Reskinner or Recolorer);
        characterPreview.Get<CharacterCustomizer>()!.SetNameFrom(character);
        if (clothes is not null) characterPreview.Get<CharacterCustomizer>()!.SetCustomizationFromData(clothes);
        var height = character.Get<Engine.Physics.Box>()?.Size.Y ?? 4;
        var halfSize = height * 0.69f; // leaves room for hats
        var middle = PhotoPosition.Flat() + new Vector2(0, height * 0.61f);
        var background = camera.Background;
        camera.Background = default; // transparent
        var picture = camera.Capture(
            PortraitSize, PortraitSize, new Bounds(middle - new Vector2(halfSize), middle + new Vector2(halfSize)), withInterface: false);
        camera.Background = background;
        photoParent.Active = false; // it is destroyed at the end of the frame, and another picture may be taken before that
        photoParent.Destroy();
        return picture;
    }

    /// <summary>Passes the picture on to the code that creates the character.</summary>
    private void OnDisplayImageTaken(Picture picture)
    {
        if (Callback is null) picture.Destroy();
        else Callback(picture);
    }

    /// <summary>Shows the buttons for a new character, a few per frame.</summary>
    private IEnumerator<Wait> EnableButtons(Queue<OutfitSelectButton> buttons, CharacterCustomizer preview)
    {
        Reveal(buttons, initialRateOfDisplay, preview);
        while (buttons.Count > 0)
        {
            yield return Wait.Frame;
            Reveal(buttons, rateOfDisplay, preview);
        }
    }

    private static List<SkinsDB> GetSkinsDBs(CharacterCustomizationData clothes) =>
        [.. new[] { clothes.TopsDB, clothes.HairDB }.OfType<SkinsDB>()];

    /// <summary>Removes the new character's preview, so that the next one from the same template doesn't begin with its clothes.</summary>
    private void DiscardNewCharacter()
    {
        if (tempPresetCharacter is null) return;
        RemovePreview(tempPresetCharacter.GetName());
        tempPresetCharacter = null;
        ShowPresetButton(false);
    }

    private void ShowPresetButton(bool isShown)
    {
        confirmPresetButton.Show(isShown);
        nextPersonButton.Show(!isShown);
    }

    /// <summary>Removes the data of a character that the player has deleted, since another one may get its name.</summary>
    private void OnPresetCharacterDeleted(DIYObject deletedObject)
    {
        if (deletedObject.Type != DiyObjectType.PresetCharacter || !presetCharacterNameList.Remove(deletedObject.Name)) return;
        characterNameToSkinsDBMap.Remove(deletedObject.Name);
        RemovePreview(deletedObject.Name);
    }

    private void RemovePreview(string characterName)
    {
        if (characterCustomizerMap.Remove(characterName, out var preview) && !preview.IsDestroyed) preview.Object.Destroy();
    }

    /// <summary>Returns the character whose copy appears in the mirror, null if it can't be dressed.</summary>
    private Character? FindTemplate(string characterName)
    {
        var template = tempPresetCharacter?.GetName() == characterName ? tempPresetCharacter
            : presetCharacterNameList.Contains(characterName)
                ? DIYObjectLibrary.Instance?.GetPresetCharacter(characterName)?.Get<Character>()
            : charactersList.AllCharacters.FirstOrDefault(character => character.GetName() == characterName);
        return template?.Get<CharacterCustomizer>() is null ? null : template;
    }
}
