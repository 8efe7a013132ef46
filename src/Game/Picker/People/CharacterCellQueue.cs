using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.Characters;
using Game.WorldModel.DiyObjects;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker.People;

/// <summary>Creates the cells of characters, a few per frame.</summary>
internal sealed class CharacterCellQueue(
    ObjectPicker catalogue, CharacterRow row, CharacterPickerButton? cellPrefab, EnterNamePanel? enterNamePanel)
{
    private const double MaxSecondsPerFrame = 0.01;

    private readonly Queue<CharacterToAddData> charactersToAdd = [];
    private Routine? addCharactersCoroutine;

    public void AddCharacter(Character character) => Add(new CharacterToAddData(character.GetName(), character));

    public void AddDiyCharacter(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName)
    {
        TextureMemoryManager.Add(displayTexture, catalogue.Object);
        Add(new CharacterToAddData(objectName, diyObjectType: diyObjectType, displayTexture: displayTexture, displayName: displayName));
    }

    private void Add(CharacterToAddData data)
    {
        charactersToAdd.Enqueue(data);
        if (addCharactersCoroutine is not { IsDone: false }) addCharactersCoroutine = catalogue.StartRoutine(ActuallyAddCharacters());
    }

    /// <summary>Adds the waiting characters. Waits a frame before it ends, in case others follow.</summary>
    private IEnumerator<Wait> ActuallyAddCharacters()
    {
        catalogue.CharacterSection?.OnStartLoading();
        var start = Time.Real;
        while (charactersToAdd.TryDequeue(out var next))
        {
            if (CreateCell(next) is { } cell) catalogue.SpawnCharacterButton(cell);
            TextureMemoryManager.Remove(next.displayTexture, catalogue.Object);
            if (charactersToAdd.Count > 0 && Time.Real - start < MaxSecondsPerFrame) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
        catalogue.OnCharactersAdded();
    }

    /// <summary>Returns a new cell, or null if the character has one already or was destroyed meanwhile.</summary>
    private CharacterPickerButton? CreateCell(CharacterToAddData data)
    {
        if (cellPrefab is null || data.character is { IsDestroyed: true } || row.Find(data.objectName) is not null) return null;
        var cell = cellPrefab.Object.Copy().Get<CharacterPickerButton>()!;
        catalogue.AddToSection(DiyParentType.Character, cell.Object);
        if (data.character is { } character) cell.Draw(character);
        else cell.DrawDiy(data.diyObjectType, data.displayTexture!, data.objectName, data.displayName, enterNamePanel);
        return cell;
    }

    /// <summary>A character that waits for its cell: either one of the game, or one made from photos with its picture.</summary>
    private sealed record CharacterToAddData(
        string objectName, Character? character = null, DiyObjectType diyObjectType = default, Picture? displayTexture = null,
        string displayName = "");
}
