using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Picker.People;
using Game.WorldModel.DiyObjects;

namespace Game.Characters.Wardrobe;

// Dressing a new character, which gets its name only afterwards. Until then, its clothes are saved under the name of its template.
public sealed partial class CharacterCustomizationMenu
{
    [Setup] private SceneObject? confirmPresetButton;
    [Setup] private SceneObject? nextPersonButton; // hidden for a new character, which would be lost without a name

    private Character? tempPresetCharacter;
    private Action<Picture>? Callback;

    /// <summary>Registers a character that a player has dressed and named, so that it can be dressed again.</summary>
    public void AddPresetCharacterName(string characterName)
    {
        if (characters.Add(characterName) is { } character)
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
            && CharacterPortrait.Take(character, Serializer.GetCustomizationData(character.GetName())) is { } picture)
            OnDisplayImageTaken(picture);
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

    /// <summary>Removes the new character's preview, so that the next one from the same template doesn't begin with its clothes.</summary>
    private void DiscardNewCharacter()
    {
        if (tempPresetCharacter is null) return;
        previews.Remove(tempPresetCharacter.GetName());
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
        if (deletedObject.Type == DiyObjectType.PresetCharacter && characters.Remove(deletedObject.Name))
            previews.Remove(deletedObject.Name);
    }

    /// <summary>Returns the character whose copy appears in the mirror, null if it can't be dressed.</summary>
    private Character? FindTemplate(string characterName)
    {
        var template = tempPresetCharacter?.GetName() == characterName ? tempPresetCharacter : characters.Find(characterName);
        return template?.Get<CharacterCustomizer>() is null ? null : template;
    }
}
