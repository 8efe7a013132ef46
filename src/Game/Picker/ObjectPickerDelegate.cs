/*
 * Connects a button in a place to the shared catalogue of characters or of items, depending on
 * objectPickerType. OnCreated picks the catalogue and subscribes to its events and to those of its
 * cells, and OnDestroyed undoes this. OpenObjectPicker and OnObjectPickerDismissed are a pair:
 * what the first registers and locks, the second releases. Requests from the catalogue and its
 * cells arrive as events and are passed on to the confirmation overlays, editors, silhouettes or
 * furniture placer that are set up here. The spawner of the button that was enabled or opened last
 * is kept in a static field, for callers that have no reference to the place.
 */
using Engine;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Cameras;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Characters.Wardrobe;
using Game.Diy.People;
using Game.GalleryClient;
using Game.Picker.Editing;
using Game.Picker.People;
using Game.Places;
using Game.UserScenes;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

/// <summary>The button that opens a catalogue in a place. The place's own buttons are hidden while the catalogue is open.</summary>
public sealed class ObjectPickerDelegate : Component, ICatalogueOpener
{
    private const int FramesUntilOpen = 2;
    private const string NEW_ITEMS_UNLOCKED_ANIM_PARAM = "AreNewItemsUnlocked";

    /// <summary>
    /// Shared by both kinds of button and overwritten by whichever was enabled or opened last. It
    /// isn't cleared when a place goes away, so read it through GetCharacterSpawner, which checks
    /// that the spawner is still alive.
    /// </summary>
    private static CharacterSpawner? charSpawner;

    [Setup] private Button objectPickerButton = null!;
    [Setup] private ObjectPicker.ObjectPickerType objectPickerType;
    [Setup] private CharacterSpawner characterSpawner = null!;
    /// <summary>
    /// The nullable references from here on are optional. Where one isn't set, the step that needs
    /// it is skipped.
    /// </summary>
    [Setup] private SceneObject? notificationDot;
    [Setup] private StaticObjectPlacer? objectPlacer;
    [Setup] private Trellum.UI.Overlay? characterPickerPresetOverlay;
    [Setup] private DIYObjectEditor? objectEditor;
    [Setup] private CharacterEditorMenu? characterEditorMenu;
    [Setup] private ConfirmOverlay? deleteConfirmationOverlay;
    [Setup] private ConfirmOverlay? uploadConfirmationOverlay;
    [Setup] private float speedMultiplier = 100; // of the camera when it moves down to the floor, after it was zoomed in

    private Routine? waitTillCharPickerOpenCoroutine;
    private ObjectPicker? objectPicker;
    private Pan? pan;
    /// <summary>
    /// The last state of the notification dot, kept so that OnEnabled can apply it again after the
    /// button was inactive.
    /// </summary>
    private bool newItemsWereUnlocked;

    /// <summary>Raised when the character catalogue has opened for a character that was just made from photos.</summary>
    public static event Action? OnCharacterSpawnedEvent;

    public bool IsForItems => !IsForCharacters;

    private bool IsForCharacters => objectPickerType == ObjectPicker.ObjectPickerType.Character;

    /// <summary>Returns the spawner of the open place.</summary>
    public static CharacterSpawner? GetCharacterSpawner() => charSpawner.Alive();

    /// <summary>
    /// Without a catalogue, only the click handler is attached. The events of the cells are static,
    /// so they reach this button whichever cell raises them; therefore a button subscribes only to
    /// those of its own kind, or a question about an item would also be asked by the character
    /// button.
    /// </summary>
    protected override void OnCreated()
    {
        objectPickerButton.OnClick += OpenObjectPicker;
        pan = Camera.Main?.Get<Pan>();
        objectPicker = IsForCharacters ? ObjectPicker.CharacterInstance : ObjectPicker.ObjectInstance;
        if (objectPicker is null) return;
        objectPicker.OnObjectPickerDismissedEvent += OnObjectPickerDismissed;
        objectPicker.onItemsUpdatedEvent += UpdateNotificationDot;
        objectPicker.onCreatingPresetCharacterEvent += OnCreatingPresetCharacter;
        objectPicker.onStaticDiyObjectSelectedEvent += OnStaticDiyObjectSelected;
        if (IsForCharacters)
        {
            OutfitUnlockPopup.OnPopupDismissedEvent += EnableNotificationDot;
            CharacterPickerButton.OnDeleteButtonPressedEvent += OnDeletePressed;
            CharacterPickerButton.OnEditCharacterPressedEvent += OnEditPressed;
            CharacterPickerButton.OnUploadButtonPressedEvent += OnUploadPressed;
            V3B.OnCharacterSpawnedEvent += OpenPickerOnCharacterCreated;
            return;
        }
        DIYSpawnButton.OnDeleteButtonPressedEvent += OnDeletePressed;
        DIYSpawnButton.OnUploadButtonPressedEvent += OnUploadPressed;
        DIYSpawnButton.OnEditObjectPressedEvent += OnEditObjectPressed;
    }

    protected override void OnEnabled()
    {
        charSpawner = characterSpawner;
        // Items can be placed only in places of the player's own, so elsewhere the item button
        // hides itself. The character button stays.
        if (!IsForCharacters && !PlaceName.Current.IsOwn) Object.Active = false;
        UpdateNotificationDot(newItemsWereUnlocked);
    }

    /// <summary>
    /// Removes the handlers of both kinds without checking which were added, because removing a
    /// handler that isn't subscribed does nothing in C#. A static event would otherwise keep this
    /// component referenced and go on calling it after the place is gone.
    /// </summary>
    protected override void OnDestroyed()
    {
        objectPickerButton.OnClick -= OpenObjectPicker;
        OutfitUnlockPopup.OnPopupDismissedEvent -= EnableNotificationDot;
        CharacterPickerButton.OnDeleteButtonPressedEvent -= OnDeletePressed;
        CharacterPickerButton.OnEditCharacterPressedEvent -= OnEditPressed;
        CharacterPickerButton.OnUploadButtonPressedEvent -= OnUploadPressed;
        V3B.OnCharacterSpawnedEvent -= OpenPickerOnCharacterCreated;
        DIYSpawnButton.OnDeleteButtonPressedEvent -= OnDeletePressed;
        DIYSpawnButton.OnUploadButtonPressedEvent -= OnUploadPressed;
        DIYSpawnButton.OnEditObjectPressedEvent -= OnEditObjectPressed;
        if (objectPicker is null) return;
        objectPicker.OnObjectPickerDismissedEvent -= OnObjectPickerDismissed;
        objectPicker.onItemsUpdatedEvent -= UpdateNotificationDot;
        objectPicker.onCreatingPresetCharacterEvent -= OnCreatingPresetCharacter;
        objectPicker.onStaticDiyObjectSelectedEvent -= OnStaticDiyObjectSelected;
    }

    [Operation]
    public void OpenObjectPicker()
    {
        Log.Info("OpenObjectPicker");
        // Set again here because another button may have been enabled since, and the catalogue
        // should work with the spawner of the button that opened it.
        charSpawner = characterSpawner;
        if (objectPicker.Alive() is not { } picker) return;
        // Moves the view down to the floor and then locks vertical panning, which stays locked
        // until OnObjectPickerDismissed.
        if (IsForCharacters && pan is not null)
        {
            pan.PanCamera(Pan.Direction.Down, speedMultiplier);
            pan.enableYAxis = false;
        }
        Foreground.PlaceButtons.Add(this);
        picker.Show();
        // Opening clears only the dot of the character button. The dot of the item button changes
        // through onItemsUpdatedEvent.
        if (!IsForCharacters) return;
        UpdateNotificationDot(false);
        Log.Info("OpenCharacterPicker");
    }

    /// <summary>Switches an open catalogue to a section.</summary>
    [Operation]
    public void ForceOpenObjectPickerSection(string section) => objectPicker.Alive()?.ForcedShowSection(section);

    /// <summary>Photographs a new character.</summary>
    [Operation]
    public void StartCapture() => objectPicker.Alive()?.StartCapture();

    /// <summary>Makes a new character from one of the player's pictures.</summary>
    [Operation]
    public void StartPickImage() => objectPicker.Alive()?.StartPickImage();

    /// <summary>Opens the catalogue, to show the player where to find the new character.</summary>
    private void OpenPickerOnCharacterCreated(SceneObject createdObject)
    {
        OpenObjectPicker();
        // If another character is made while the routine still waits, the wait starts again, so
        // the event is raised once, for the last one.
        StopRoutine(waitTillCharPickerOpenCoroutine);
        waitTillCharPickerOpenCoroutine = StartRoutine(WaitTillCharacterPickerOpen());
    }

    /// <summary>
    /// With FramesUntilOpen at 2, the loop yields for frames 0 and 1 and the event is raised after
    /// the second wait, which gives the catalogue time to open before listeners look for the new
    /// character in it.
    /// </summary>
    private static IEnumerator<Wait> WaitTillCharacterPickerOpen()
    {
        for (var frame = 0; frame < FramesUntilOpen; frame++) yield return Wait.Frame;
        OnCharacterSpawnedEvent.Raise();
    }

    /// <summary>
    /// A named method rather than a lambda, because OnDestroyed must remove the same handler that
    /// OnCreated added.
    /// </summary>
    private void EnableNotificationDot() => UpdateNotificationDot(true);

    private void UpdateNotificationDot(bool newItemsFound)
    {
        newItemsWereUnlocked = newItemsFound;
        notificationDot?.Active = newItemsFound;
        Object.FindBelow<Animator>()?.SetFlag(NEW_ITEMS_UNLOCKED_ANIM_PARAM, newItemsFound);
    }

    /// <summary>
    /// The overloads with four and five parameters serve events with different signatures; the
    /// compiler picks the one that fits the event. An optional onCancel couldn't replace them,
    /// because default values are ignored when a method is converted to a delegate.
    /// </summary>
    private void OnDeletePressed(Action callback, string message, Picture? picture, string title) =>
        OnDeletePressed(callback, message, picture, title, onCancel: null);

    private void OnDeletePressed(Action callback, string message, Picture? picture, string title, Action? onCancel) =>
        Ask(deleteConfirmationOverlay, callback, message, picture, title, onCancel);

    private void OnUploadPressed(Action callback, string message, Picture? picture, string title) =>
        OnUploadPressed(callback, message, picture, title, onCancel: null);

    private void OnUploadPressed(Action callback, string message, Picture? picture, string title, Action? onCancel) =>
        Ask(uploadConfirmationOverlay, callback, message, picture, title, onCancel);

    /// <summary>Asks a question, with a picture for players who can't read.</summary>
    private static void Ask(ConfirmOverlay? question, Action callback, string message, Picture? picture, string title, Action? onCancel) =>
        question?.Show(
            callback, message, displaySprite: picture, title: title, imageType: ConfirmOverlay.ImageType.Circle,
            onDismissCallback: onCancel, onCloseButtonPressedCallback: onCancel);

    /// <summary>
    /// The catalogue is closed before the editor opens, with inputs enabled again, so that the two
    /// don't lie on top of each other.
    /// </summary>
    private void OnEditPressed(DiyObjectType type, string name)
    {
        objectPicker?.Dismiss(enableInputs: true);
        characterEditorMenu?.Initialize(type, name);
    }

    private void OnEditObjectPressed(
        DiyObjectType type, string name, DIYSpawnButton cell, ObjectDataToUpload.ObjectUploadingState uploadingState)
    {
        objectPicker?.Dismiss(enableInputs: true);
        objectEditor?.Init(type, name, cell, uploadingState);
    }

    /// <summary>Lets the player place a piece of furniture. If it was dragged out of the catalogue, it stays under the finger.</summary>
    private void OnStaticDiyObjectSelected(SceneObject piece, bool isNew)
    {
        objectPlacer?.ShowIntermediateSceneFor(piece, isNew);
        piece.Get<DragTranslate>()?.GrabWithFinger();
    }

    /// <summary>Closes the catalogue and offers the silhouettes from which a new character can be made.</summary>
    private void OnCreatingPresetCharacter()
    {
        // Checked before the catalogue is closed, so that it stays open if there are no
        // silhouettes to offer.
        if (characterPickerPresetOverlay is null) return;
        objectPicker?.Dismiss(enableInputs: true);
        // Both handlers are attached for one showing only. Whichever outcome comes first, a choice
        // or a dismissal, removes both.
        characterPickerPresetOverlay.OnDismissedEvent += OnCharacterPickerPresetOverlayDismissed;
        characterPickerPresetOverlay.Get<CreateCharacterFromBase>()?.OnPresetSelectedEvent += OnPresetCharacterSelected;
        characterPickerPresetOverlay.Show();
    }

    /// <summary>
    /// Does nothing but detach the handlers. After a choice, closing the silhouettes therefore no
    /// longer counts as a refusal and doesn't reopen the catalogue.
    /// </summary>
    private void OnPresetCharacterSelected()
    {
        if (characterPickerPresetOverlay is null) return;
        characterPickerPresetOverlay.OnDismissedEvent -= OnCharacterPickerPresetOverlayDismissed;
        characterPickerPresetOverlay.Get<CreateCharacterFromBase>()?.OnPresetSelectedEvent -= OnPresetCharacterSelected;
    }

    /// <summary>Reopens the catalogue if the player doesn't want a new character after all.</summary>
    private void OnCharacterPickerPresetOverlayDismissed()
    {
        // Has to detach here too; otherwise the next showing would add the handlers a second time,
        // and one dismissal would open the catalogue twice.
        OnPresetCharacterSelected();
        OpenObjectPicker();
    }

    private void OnObjectPickerDismissed()
    {
        Foreground.PlaceButtons.Remove(this);
        // The camera was found in OnCreated and may have been destroyed since, hence the check
        // that it is alive.
        if (IsForCharacters && pan.Alive() is { } cameraPan) cameraPan.enableYAxis = true;
    }
}
