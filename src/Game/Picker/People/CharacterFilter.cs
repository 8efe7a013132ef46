using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.Characters;
using static Game.Characters.CharacterFilterType;

namespace Game.Picker.People;

/// <summary>Shows only characters of one type in the catalogue, such as all grandmas or all babies.</summary>
public sealed class CharacterFilter : Component
{
    private const float FaceHeight = 5;
    private const float ChosenFaceHeight = 10;

    [Setup] private List<FilterBackgroundImages> filterBgImages = []; // the first one is for all characters

    private readonly List<CharacterPickerButton> characterPickerButtons = [];
    private CharacterType chosenType = CharacterType.All;

    /// <summary>Raised when a filter was applied.</summary>
    public event Action? OnFilterButtonClickedEvent;

    /// <summary>Whether some characters may be hidden.</summary>
    public bool isFilterButtonPressed => chosenType != CharacterType.All;

    /// <summary>The cells that the filter shows.</summary>
    private List<CharacterPickerButton> activeCharacters =>
        characterPickerButtons.FindAll(button => !isFilterButtonPressed || GetCharacterType(button) == chosenType);

    public void UpdateCharactersList(CharacterPickerButton button, bool isAddToList)
    {
        if (isAddToList) characterPickerButtons.Add(button);
        else characterPickerButtons.Remove(button);
    }

    /// <summary>Hides the buttons for types without any character.</summary>
    public void HideUnusedButtons()
    {
        foreach (var button in filterBgImages.Select(static record => record.characterFilterButton))
        {
            button.Object.Active = button.CharacterType == CharacterType.All
                || characterPickerButtons.Exists(character => GetCharacterType(character) == button.CharacterType);
        }
    }

    /// <summary>Applies a filter and marks its button as chosen.</summary>
    public void Choose(CharacterType type)
    {
        ObjectPicker.CharacterInstance?.ResetEnlargedCharacter();
        ResetCharaterFilterButtonsImages(enableAllCharacterOption: false);
        ApplyFilter(type);
        ChangeFilterButtonsImageOnSelected(type);
    }

    /// <summary>Hides those new characters that aren't of the chosen type.</summary>
    public void ApplyToNewCharacters()
    {
        if (isFilterButtonPressed) ApplyFilter(chosenType);
    }

    /// <summary>Shows only the characters of a type. Those without any type stay as they are.</summary>
    public void ApplyFilter(CharacterType type)
    {
        chosenType = type;
        foreach (var button in characterPickerButtons)
        {
            var characterType = GetCharacterType(button);
            if (isFilterButtonPressed && characterType == CharacterType.None) continue;
            button.Object.Active = !isFilterButtonPressed || characterType == type;
            if (isFilterButtonPressed && button.Object.Active) button.ShowChild(); // the cell may have been out of view until now
        }
        ObjectPicker.CharacterInstance?.UpdateCharactersCount(GetActiveCharacterCount(), isUpdateScrollCircles: false);
        OnFilterButtonClickedEvent.Raise();
    }

    public int GetActiveCharacterCount() => activeCharacters.Count;

    /// <summary>Returns the cell in the middle of the list.</summary>
    public CharacterPickerButton? GetCenterCharacter() =>
        ObjectPicker.CharacterInstance is { } catalogue ? activeCharacters.ElementAtOrDefault(catalogue.GetCurrentItem()) : null;

    public void ChangeFilterButtonsImageOnSelected(CharacterType type)
    {
        foreach (var record in filterBgImages) record.Show(record.characterFilterButton.CharacterType == type);
    }

    /// <param name="enableAllCharacterOption">Whether the button for all characters is marked as chosen.</param>
    public void ResetCharaterFilterButtonsImages(bool enableAllCharacterOption)
    {
        foreach (var record in filterBgImages) record.Show(enableAllCharacterOption && record == filterBgImages[0]);
    }

    private static CharacterType GetCharacterType(CharacterPickerButton button) =>
        button.CharacterGO.Alive() is { } preview ? preview.Get<TypeOfCharacter>()?.Type ?? CharacterType.None : CharacterType.Diy;

    /// <summary>A button of the filter, and what shows that it is chosen.</summary>
    public sealed class FilterBackgroundImages
    {
        [Setup] public CharacterFilterButton characterFilterButton { get; private set; } = null!;
        [Setup] public SceneObject filterBgSelectedImage { get; private set; } = null!;
        [Setup] public SceneObject faceImage { get; private set; } = null!;

        internal void Show(bool isChosen)
        {
            filterBgSelectedImage.Active = isChosen;
            var face = Frame.Of(faceImage);
            face.Position = new Vector2(face.Position.X, isChosen ? ChosenFaceHeight : FaceHeight);
        }
    }
}
