using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Behaviours.Looks;
using Game.Picker.People;
using Game.WorldModel.Made;

namespace Game.Characters.Wardrobe;

// Dressing somebody new, who gets her name only afterwards. Until then her clothes are kept under the name of the one she was made from.
public sealed partial class CharacterCustomizationMenu
{
    private const int PortraitSize = 256;

    private static readonly Vector3 Studio = new(0, 500, 0); // nobody else is ever there

    [Setup] private SceneObject? confirmPresetButton;
    [Setup] private SceneObject? nextPersonButton; // whoever has no name yet would be lost

    private readonly HashSet<string> presetCharacterNameList = [];
    private Character? tempPresetCharacter;
    private Action<Picture>? Callback;

    /// <summary>Somebody whom the player dressed and named can be dressed again.</summary>
    public void AddPresetCharacterName(string characterName)
    {
        if (!presetCharacterNameList.Add(characterName) || DIYObjectLibrary.Instance?.GetPresetCharacter(characterName)?.Get<Character>() is not { } sample) return;
        if (sample.Get<CharacterCustomizer>()?.CharacterCustomizationData is { } clothes) characterNameToSkinsDBMap[characterName] = DataBasesOf(clothes);
        Object.FindBelow<CharacterEditor>(inactiveToo: true)?.AddCharacter(sample);
    }

    /// <summary>Opens the room for somebody who is nobody yet.</summary>
    public void ShowPresetCharacter(Character character)
    {
        ForgetPreset();
        tempPresetCharacter = character;
        CustomizationDelegate.SelectCharacterFromObjectPicker(character.GetName());
        ShowPresetButton(true);
    }

    public void FinalizePresetCharacter(string characterName)
    {
        AddPresetCharacterName(characterName);
        ShowPresetButton(false);
    }

    /// <param name="callback">Takes the picture of whoever the player has finished dressing.</param>
    public void RegisterConfirmCallback(Action<Picture> callback) => Callback = callback;

    public void DeregisterConfirmCallback(Action<Picture> callback) => Callback = null;

    /// <summary>The player likes her as she is.</summary>
    [Operation]
    public void TakeScreenshot()
    {
        if (tempPresetCharacter is { } sitter && Photograph(sitter, Serializer.GetCustomizationData(sitter.GetName())) is { } picture) OnDisplayImageTaken(picture);
    }

    /// <summary>What somebody looks like in these clothes, from head to foot.</summary>
    internal static Picture? Photograph(Character sitter, CustomizationSerializer.CharacterData? clothes)
    {
        if (Camera.Main is not { } camera) return null;
        var studio = new SceneObject(nameof(Studio)) { Position = Studio };
        var likeness = Likeness.Make(sitter.Object, studio, keep: static part => part is CharacterCustomizer or Reskinner or Recolorer);
        likeness.Get<CharacterCustomizer>()!.TakeNameOf(sitter);
        if (clothes is not null) likeness.Get<CharacterCustomizer>()!.SetCustomizationFromData(clothes);
        var height = sitter.Get<Engine.Physics.Box>()?.Size.Y ?? 4;
        var half = height * 0.69f; // hats stand higher than heads
        var middle = Studio.Flat() + new Vector2(0, height * 0.61f);
        var background = camera.Background;
        camera.Background = default; // nothing is behind her
        var picture = camera.Capture(PortraitSize, PortraitSize, new Bounds(middle - new Vector2(half), middle + new Vector2(half)), withInterface: false);
        camera.Background = background;
        studio.Active = false; // it goes at the end of the frame, and the next one may come before that
        studio.Destroy();
        return picture;
    }

    /// <summary>Whoever makes her gets her picture.</summary>
    private void OnDisplayImageTaken(Picture picture)
    {
        if (Callback is null) picture.Destroy();
        else Callback(picture);
    }

    /// <summary>All that somebody new could wear appears by and by.</summary>
    private IEnumerator<Wait> EnableButtons(Queue<OutfitSelectButton> buttons, CharacterCustomizer preview)
    {
        Reveal(buttons, initialRateOfDisplay, preview);
        while (buttons.Count > 0)
        {
            yield return Wait.Frame;
            Reveal(buttons, rateOfDisplay, preview);
        }
    }

    private static List<SkinsDB> DataBasesOf(CharacterCustomizationData clothes) => [.. new[] { clothes.TopsDB, clothes.HairDB }.OfType<SkinsDB>()];

    /// <summary>The next one from the same silhouette begins anew, without anything that this one wore.</summary>
    private void ForgetPreset()
    {
        if (tempPresetCharacter is null) return;
        ForgetPreview(tempPresetCharacter.GetName());
        tempPresetCharacter = null;
        ShowPresetButton(false);
    }

    private void ShowPresetButton(bool on)
    {
        confirmPresetButton.Show(on);
        nextPersonButton.Show(!on);
    }

    /// <summary>The player threw somebody away. Somebody else may get her name.</summary>
    private void OnPresetCharacterDeleted(DIYObject made)
    {
        if (made.Type != DiyObjectType.PresetCharacter || !presetCharacterNameList.Remove(made.Name)) return;
        characterNameToSkinsDBMap.Remove(made.Name);
        ForgetPreview(made.Name);
    }

    private void ForgetPreview(string characterName)
    {
        if (characterCustomizerMap.Remove(characterName, out var preview) && !preview.IsGone) preview.Object.Destroy();
    }

    /// <summary>The one after whom the likeness in the mirror is made; nobody if she can't be dressed.</summary>
    private Character? FindTemplate(string characterName)
    {
        var template = tempPresetCharacter?.GetName() == characterName ? tempPresetCharacter
            : presetCharacterNameList.Contains(characterName) ? DIYObjectLibrary.Instance?.GetPresetCharacter(characterName)?.Get<Character>()
            : charactersList.Everybody.FirstOrDefault(character => character.GetName() == characterName);
        return template?.Get<CharacterCustomizer>() is null ? null : template;
    }
}
