using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.Characters;
using static Game.Characters.CharacterFilterType;

namespace Game.Picker.People;

/// <summary>Leaves only some of the family on the page of people: all grandmas, all babies.</summary>
public sealed class CharacterFilter : Component
{
    private const float RestingFace = 5;
    private const float ChosenFace = 10;

    [Setup] private List<FilterBackgroundImages> filterBgImages = []; // that for everybody comes first

    private readonly List<CharacterPickerButton> characterPickerButtons = [];
    private readonly List<CharacterPickerButton> activeCharacters = [];

    /// <summary>The player chose whom to see.</summary>
    public event Action? OnFilterButtonClickedEvent;

    /// <summary>Somebody may be left out.</summary>
    public bool isFilterButtonPressed { get; set; }

    public void UpdateCharactersList(CharacterPickerButton button, bool isAddToList)
    {
        if (isAddToList)
        {
            characterPickerButtons.Add(button);
            return;
        }
        characterPickerButtons.Remove(button);
        activeCharacters.Remove(button); // or all who stand behind her would be taken for their neighbours
    }

    /// <summary>Nobody can look for people who don't exist.</summary>
    public void ShowFamily()
    {
        foreach (var button in filterBgImages.Select(static record => record.characterFilterButton))
            button.Object.Active = button.CharacterType == CharacterType.All || characterPickerButtons.Exists(somebody => FamilyTypeOf(somebody) == button.CharacterType);
    }

    /// <summary>A button of the filter was pressed.</summary>
    public void Choose(CharacterType type)
    {
        ObjectPicker.CharacterInstance?.StepBack();
        ResetCharaterFilterButtonsImages(enableAllCharacterOption: false);
        isFilterButtonPressed = type != CharacterType.All;
        ApplyFilter(type);
        ChangeFilterButtonsImageOnSelected(type);
    }

    /// <summary>Shows those who are such; who is nothing in particular always stays.</summary>
    public void ApplyFilter(CharacterType type)
    {
        activeCharacters.Clear();
        foreach (var button in characterPickerButtons)
        {
            var own = FamilyTypeOf(button);
            if (type != CharacterType.All && own == CharacterType.None) continue;
            var isShown = type == CharacterType.All || own == type;
            button.Object.Active = isShown;
            if (!isShown) continue;
            activeCharacters.Add(button);
            if (type != CharacterType.All) button.ShowChild(); // she may have been out of sight until now
        }
        ObjectPicker.CharacterInstance?.UpdateCharactersCount(activeCharacters.Count, isUpdateScrollCircles: false);
        OnFilterButtonClickedEvent.Raise();
    }

    public int GetActiveCharacterCount() => activeCharacters.Count;

    /// <summary>Who stands in front.</summary>
    public CharacterPickerButton? GetCenterCharacter() =>
        ObjectPicker.CharacterInstance is { } page ? (isFilterButtonPressed ? activeCharacters : characterPickerButtons).ElementAtOrDefault(page.GetCurrentItem()) : null;

    public void ChangeFilterButtonsImageOnSelected(CharacterType type)
    {
        foreach (var record in filterBgImages) record.Show(record.characterFilterButton.CharacterType == type);
    }

    /// <param name="enableAllCharacterOption">The button for everybody looks chosen.</param>
    public void ResetCharaterFilterButtonsImages(bool enableAllCharacterOption)
    {
        foreach (var record in filterBgImages) record.Show(enableAllCharacterOption && record == filterBgImages[0]);
    }

    private static CharacterType FamilyTypeOf(CharacterPickerButton button) =>
        button.CharacterGO.Alive() is { } likeness ? likeness.Get<TypeOfCharacter>()?.Type ?? CharacterType.None : CharacterType.Diy;

    /// <summary>What a button of the filter looks like while it is chosen.</summary>
    public sealed class FilterBackgroundImages
    {
        [Setup] public CharacterFilterButton characterFilterButton { get; private set; } = null!;
        [Setup] public SceneObject filterBgSelectedImage { get; private set; } = null!;
        [Setup] public SceneObject faceImage { get; private set; } = null!;

        internal void Show(bool isChosen)
        {
            filterBgSelectedImage.Active = isChosen;
            var face = Frame.Of(faceImage);
            face.Position = new Vector2(face.Position.X, isChosen ? ChosenFace : RestingFace);
        }
    }
}
