using Engine.Objects;
using Game.Picker.People;
using Trellum.UI;

namespace Game.Characters;

/// <summary>A panel with a button for each character that can be chosen.</summary>
public sealed class CharacterPicker : Component
{
    [Setup] private CharacterDataList? characterDataList;
    [Setup] private CharacterPickerButton characterPickerButtonPrefab = null!;
    [Setup] private SceneObject? characterPickerParent;
    [Setup] private bool shouldAddBaseCharacters = true;

    private readonly Queue<Character> charactersToAdd = []; // their buttons are created when the panel is opened
    private readonly HashSet<Character> addedCharacters = []; // characters of characterDataList that have been added
    private readonly Dictionary<string, CharacterPickerButton> idToButtonsMap = [];
    private readonly HashSet<string> preSelectedCharacters = []; // selected before they had a button
    private readonly HashSet<string> charactersWithNewItems = [];
    private Action<string>? onSelectCallback;

    /// <summary>Also adds characters that have come with packs since the panel was last open.</summary>
    protected override void OnEnabled()
    {
        if (shouldAddBaseCharacters && characterDataList is not null)
            foreach (var character in characterDataList.AllCharacters)
                if (addedCharacters.Add(character)) charactersToAdd.Enqueue(character);
        StartRoutine(AddWaitingCharacters());
    }

    protected override void OnDestroyed() => onSelectCallback = null;

    /// <param name="onSelectCallback">Called with the name of the chosen character.</param>
    public void Initialize(Action<string> onSelectCallback) => this.onSelectCallback = onSelectCallback;

    public void AddCharacter(Character character)
    {
        if (IsActiveAndEnabled) AddButton(character);
        else charactersToAdd.Enqueue(character);
    }

    public void HideCharacter(Character character)
    {
        if (Find(character.GetName()) is { } button) button.Object.Active = false;
    }

    /// <summary>Marks a character for which there are new clothes, or removes the mark when the player has seen them.</summary>
    public void ShowNotificationDot(string id, bool isShown = true)
    {
        if (isShown) charactersWithNewItems.Add(id);
        else charactersWithNewItems.Remove(id);
        Find(id)?.ShowNotificationButton(isShown);
    }

    public void ForceSetSelected(string character)
    {
        if (Find(character) is { } button) button.ForceSetSelected();
        else preSelectedCharacters.Add(character);
    }

    public void ForceSetDeselected(string character)
    {
        if (Find(character) is { } button) button.ForceSetDeselected();
        else preSelectedCharacters.Remove(character);
    }

    [Operation]
    public void Dismiss() => Get<Overlay>()?.Dismiss();

    /// <summary>Adds one button per frame.</summary>
    private IEnumerator<Wait> AddWaitingCharacters()
    {
        while (charactersToAdd.TryDequeue(out var character))
        {
            if (!character.IsDestroyed) AddButton(character);
            yield return Wait.Frame;
        }
    }

    private void AddButton(Character character)
    {
        var button = characterPickerButtonPrefab.Object.Copy(characterPickerParent ?? Object).Get<CharacterPickerButton>()!;
        button.Draw(character);
        button.onButtonClickedEvent += id => onSelectCallback.Raise(id);
        idToButtonsMap[character.GetName()] = button;
        button.ShowNotificationButton(charactersWithNewItems.Contains(character.GetName()));
        if (preSelectedCharacters.Contains(character.GetName())) button.ForceSetSelected();
    }

    private CharacterPickerButton? Find(string id) => idToButtonsMap.GetValueOrDefault(id).Alive();
}
