using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Behaviours.Looks;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Diy.People;
using Game.Picker.People;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

// Own characters. There is only one of each, so the large button spawns or removes it. While it is in a place, its preview is a silhouette.
public sealed partial class ObjectOverlay
{
    [Setup] private Button customizeButton = null!;
    [Setup] private SceneObject? notificationDot; // shown if there are new clothes for the character
    [Setup] private Fade silhouette = null!;
    [Setup] private Color silhouetteColor = Color.Black;
    [Setup] private Color silhouetteLight = Color.White;
    [Setup] private SceneObject spawnIcon = null!; // on the large button, while the character can be spawned
    [Setup] private SceneObject removeIcon = null!; // on the large button, while the character is in the place

    private CharacterPickerButton? currentCharacter; // its cell in the character catalogue

    /// <summary>Whether the character wears the game's clothes. All others are made from photos.</summary>
    private bool WearsGameClothes => currentCharacter is { diyObjectType: DiyObjectType.PresetCharacter };

    /// <param name="characterObject">An instance with the character's appearance. It isn't needed after the call.</param>
    /// <param name="button">The character's cell in the catalogue.</param>
    public void Initialize(SceneObject characterObject, CharacterPickerButton button)
    {
        currentButton = null;
        currentCharacter = button;
        var preview = ObjectPreview.Make(characterObject, displayArea, DisplaySize,
            keep: static part => part is CreateCharacterFromImages or CharacterCustomizer or Reskinner or Recolorer);
        preview.Get<CharacterCustomizer>()?.SetNameFrom(characterObject.Get<Character>()!);
        if (characterObject.Get<CreateCharacterFromImages>() is { } photos)
            preview.Get<CreateCharacterFromImages>()!.Show(photos.PhotoCharacter);
        SetUpObjectOverlay(preview, button.objectName, button.DisplayName);
    }

    private void SubscribeToCharacters()
    {
        Character.OnEnabledEvent += ForceSelected;
        Character.OnDisabledEvent += ForceDeselected;
        ObjectPicker.onRemoveDeletedCharacterEvent += OnCharacterDeleted;
    }

    private void UnsubscribeFromCharacters()
    {
        Character.OnEnabledEvent -= ForceSelected;
        Character.OnDisabledEvent -= ForceDeselected;
        ObjectPicker.onRemoveDeletedCharacterEvent -= OnCharacterDeleted;
    }

    private void UpdateButtons()
    {
        customizeButton.Object.Active = WearsGameClothes;
        editButton.Object.Active = uploadButton.Object.Active = !WearsGameClothes;
        notificationDot?.Active = currentCharacter is { HasUnlockedOutfits: true };
        ShowWhetherSpawned(
            currentCharacter is not null && ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(currentObjectID) == true);
    }

    private void SpawnCharacter() => ObjectPickerDelegate.GetCharacterSpawner()?.ShowOrHideCharacter(
        currentObjectID, dragOnSpawning: false, shouldPlaySpawnAnimation: true);

    private void CustomizeObject()
    {
        overlay.Dismiss();
        CharacterCustomizationMenu.Instance?.CustomizationDelegate.SelectCharacterFromObjectPicker(currentObjectID);
    }

    private void ForceSelected(Character character)
    {
        if (IsShown(character)) ShowWhetherSpawned(true);
    }

    private void ForceDeselected(Character character)
    {
        if (IsShown(character) && !character.Object.Active) ShowWhetherSpawned(false);
    }

    private bool IsShown(Character character) =>
        currentCharacter is not null && overlay.IsOverlayActive && character.GetName() == currentObjectID;

    private void ShowWhetherSpawned(bool isSpawned)
    {
        silhouette.Duotone = isSpawned ? new Duotone(silhouetteColor, silhouetteLight) : null;
        spawnIcon.Active = !isSpawned;
        removeIcon.Active = isSpawned;
    }

    /// <param name="characterName">The name without the device id, followed by "#".</param>
    private void OnCharacterDeleted(string characterName)
    {
        if (overlay.IsOverlayActive && currentCharacter is not null
            && currentCharacter.CharacterName + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER == characterName)
            overlay.Dismiss();
    }
}
