using Engine.Drawing;
using Engine.Objects;
using Game.Diy.People;
using Game.Picker.People;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

/// <summary>Lists all characters that players have made, from photos or from the game's own clothes.</summary>
public sealed class CharacterCreationList : CreationList
{
    [Setup] private V3B maker = null!; // makes new characters
    [Setup] private SceneObject explanation = null!; // shown while there are no characters

    private List<CharacterPickerButton> characters = [];

    protected override int Count => characters.Count;

    protected override void OnEnabled()
    {
        characters = [.. (ObjectPicker.CharacterInstance?.CharacterPickerButtons ?? []).Where(static character => character.IsDiy)
            .OrderBy(GetCreationTime, StringComparer.Ordinal)];
        base.OnEnabled();
        var hasCharacters = Count > 0;
        explanation.Active = !hasCharacters;
        List.Active = hasCharacters;
    }

    protected override Picture? GetPhoto(int index) => characters[index].Portrait;

    protected override void ShowLarge(int index)
    {
        var cell = characters[index];
        if (DiyCreatorList.Create(cell.diyObjectType, cell.objectName) is not { } character) return;
        objectOverlay.Initialize(character, cell);
        character.Destroy();
    }

    protected override void OpenCamera() => maker.StartCapture();

    /// <summary>Returns a key that sorts characters by when they were made. The catalogue sorts them by type.</summary>
    private static string GetCreationTime(CharacterPickerButton character) =>
        DIYSerializer.GetCreationTime(DIYObjectLibrary.Instance?.GetObjectFiles(character.diyObjectType, character.objectName) ?? []);
}
