using Engine.Interface;
using Engine.Objects;
using Game.WorldModel.Made;
using Trellum.UI;

namespace Game.Characters;

/// <summary>A panel with a button for each person who can be chosen. So far the buttons only show their names.</summary>
public sealed class CharacterPicker : Component
{
    [Setup] private SceneObject characterPickerButtonPrefab = null!;
    [Setup] private SceneObject? characterPickerParent;

    private readonly Dictionary<string, SceneObject> idToButtonsMap = [];

    public void AddCharacter(Character character)
    {
        var button = characterPickerButtonPrefab.Copy(characterPickerParent ?? Object);
        button.Active = true;
        if (button.FindBelow<Label>() is { } name) name.Text = DIYObjectLibrary.GetNameWithoutDeviceId(character.GetName());
        idToButtonsMap[character.GetName()] = button;
    }

    public void HideCharacter(Character character)
    {
        if (idToButtonsMap.GetValueOrDefault(character.GetName()).Alive() is { } button) button.Active = false;
    }

    [Operation]
    public void Dismiss() => Get<Overlay>()?.Dismiss();
}
