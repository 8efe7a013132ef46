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

// Somebody whom the player made. There is only one of her: the large button calls her, and sends her home again. While she is in the room, she is pale here.
public sealed partial class ObjectOverlay
{
    [Setup] private Button customizeButton = null!;
    [Setup] private SceneObject? notificationDot; // there are new clothes for her
    [Setup] private Fade silhouette = null!;
    [Setup] private Color silhouetteColor = Color.Black;
    [Setup] private Color silhouetteLight = Color.White;
    [Setup] private SceneObject comes = null!; // on the large button
    [Setup] private SceneObject goesHome = null!;

    private CharacterPickerButton? currentCharacter; // her cell on the page of people

    /// <summary>Clothes are chosen for her. Everybody else is made of photos.</summary>
    private bool CanBeDressed => currentCharacter is { diyObjectType: DiyObjectType.PresetCharacter };

    /// <param name="somebody">Looks like her. It isn't needed any more afterwards.</param>
    /// <param name="button">Her cell on the page of people.</param>
    public void Initialize(SceneObject somebody, CharacterPickerButton button)
    {
        (currentButton, currentCharacter) = (null, button);
        var likeness = Likeness.Make(somebody, displayArea, Room, keep: static part => part is CreateCharacterFromImages or CharacterCustomizer or Reskinner or Recolorer);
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
        ShowWhetherOut(currentCharacter is not null && ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(currentObjectID) == true);
    }

    private void SpawnCharacter() => ObjectPickerDelegate.GetCharacterSpawner()?.ShowOrHideCharacter(currentObjectID, dragOnSpawning: false, shouldPlaySpawnAnimation: true);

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

    private bool IsShown(Character character) => currentCharacter is not null && overlay.IsOverlayActive && character.GetName() == currentObjectID;

    private void ShowWhetherOut(bool isOut)
    {
        silhouette.Ink = isOut ? new Ink(silhouetteColor, silhouetteLight) : null;
        (comes.Active, goesHome.Active) = (!isOut, isOut);
    }

    /// <param name="characterName">Her name without its maker, and "#".</param>
    private void OnCharacterDeleted(string characterName)
    {
        if (overlay.IsOverlayActive && currentCharacter is not null && currentCharacter.CharacterName + ObjectPickerConstants.DOWNLOADED_OBJECT_DELIMITTER == characterName) overlay.Dismiss();
    }
}
