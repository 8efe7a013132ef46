using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.Behaviours.Looks;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Diy.People;
using Game.Picker.People;
using Game.WorldModel.Made;

namespace Game.Picker;

// Own characters. There is only one of each, so the large button spawns or removes it. While it is in a place, its preview is a silhouette.
public sealed partial class ObjectOverlay
{
    [Setup] private Button customizeButton = null!;
    [Setup] private SceneObject? notificationDot; // shown if there are new clothes for the character
    [Setup] private Fade silhouette = null!;
    [Setup] private Color silhouetteColor = Color.Black;
    [Setup] private Color silhouetteLight = Color.White;
    [Setup] private SceneObject comes = null!; // on the large button, while the character can be spawned
    [Setup] private SceneObject goesHome = null!;

    private CharacterPickerButton? currentCharacter; // its cell in the character catalogue

    /// <summary>Whether the character wears the game's clothes. All others are made from photos.</summary>
    private bool CanBeDressed => currentCharacter is { diyObjectType: DiyObjectType.PresetCharacter };

    /// <param name="somebody">An instance with the character's appearance. It isn't needed after the call.</param>
    /// <param name="button">The character's cell in the catalogue.</param>
    public void Initialize(SceneObject somebody, CharacterPickerButton button)
    {
        (currentButton, currentCharacter) = (null, button);
        var likeness = Likeness.Make(somebody, displayArea, Room,
            keep: static part => part is CreateCharacterFromImages or CharacterCustomizer or Reskinner or Recolorer);
        likeness.Get<CharacterCustomizer>()?.TakeNameOf(somebody.Get<Character>()!);
        if (somebody.Get<CreateCharacterFromImages>() is { } photos) likeness.Get<CreateCharacterFromImages>()!.Show(photos.Person);
        SetUpObjectOverlay(likeness, button.objectName, button.DisplayName);
    }

    private void WatchPeople()
    {
        Character.OnEnabledEvent += ForceSelected;
        Character.OnDisabledEvent += ForceDeselected;
        ObjectPicker.onRemoveDeletedCharacterEvent += OnCharacterDeleted;
    }

    private void StopWatchingPeople()
    {
        Character.OnEnabledEvent -= ForceSelected;
        Character.OnDisabledEvent -= ForceDeselected;
        ObjectPicker.onRemoveDeletedCharacterEvent -= OnCharacterDeleted;
    }

    private void ShowWhatCanBeDone()
    {
        customizeButton.Object.Active = CanBeDressed;
        editButton.Object.Active = uploadButton.Object.Active = !CanBeDressed;
        notificationDot?.Active = currentCharacter is { HasUnlockedOutfits: true };
        ShowWhetherOut(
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
        if (IsShown(character)) ShowWhetherOut(true);
    }

    private void ForceDeselected(Character character)
    {
        if (IsShown(character) && !character.Object.Active) ShowWhetherOut(false);
    }

    private bool IsShown(Character character) =>
        currentCharacter is not null && overlay.IsOverlayActive && character.GetName() == currentObjectID;

    private void ShowWhetherOut(bool isOut)
    {
        silhouette.Ink = isOut ? new Ink(silhouetteColor, silhouetteLight) : null;
        (comes.Active, goesHome.Active) = (!isOut, isOut);
    }

    /// <param name="characterName">The name without the device id, followed by "#".</param>
    private void OnCharacterDeleted(string characterName)
    {
        if (overlay.IsOverlayActive && currentCharacter is not null
            && currentCharacter.CharacterName + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER == characterName)
            overlay.Dismiss();
    }
}
