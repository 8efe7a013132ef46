using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Screens;
using Game.Diy.Editing;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Places;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

/// <summary>
/// The editor for characters made from photos, both existing and new ones. It shows a further copy of the character, and every change
/// to that applies to all copies.
/// </summary>
public sealed partial class CharacterEditorMenu : Component, IDialog
{
    [Setup] private Trellum.UI.Overlay editCharacterOverlay = null!;
    [Setup] private TransformationPlugin transformationPlugin = null!;
    [Setup] private SceneObject characterParentUIRect = null!; // the position of the character's feet
    [Setup] private float UIScale = 1; // for a character as large as a child
    [Setup] private Button confirmButton = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private Label nameText = null!;
    [Setup] private Button editNameButton = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private ConfirmOverlay keepQuestion = null!; // asked before a new character is deleted
    [Setup] private Image keepPicture = null!; // shows the new character in the question
    [Setup] private Camera portraitCamera = null!; // takes the portrait, far away from everything else
    [Setup] private Button resetButton = null!;
    [Setup] private Button TakePhotoButton = null!;
    [Setup] private Button secondConfirmButton = null!; // deselects the part
    [Setup] private Label selectionText = null!;
    [Setup] private List<PartButton> partButtons = [];
    [Setup] private List<DisplayNameData> displayNamesList = [];
    [Setup] private CharacterBodyPartSwitcher bodyPartSwitcher = null!;
    [Setup] private Image selectedFrame = null!;
    [Setup] private Image characterParentBoundaryUIRect = null!; // the area that parts may not leave
    [Setup] private Picture card = null!;
    [Setup] private Picture chosenCard = null!;

    private CreateCharacterFromImages? createCharacter;
    private PartPlacementEditor? placementEditor; // null while no character is open
    private Action<Picture>? createdCharacterExitCallback;
    private Action? createdCharacterCancelCallback;

    /// <summary>Raised when a character was changed. Arguments: its type, its full name and its new portrait.</summary>
    public static event Action<DiyObjectType, string, Picture>? OnDisplayImageTakenEvent;

    /// <summary>Raised when the editor was closed, whether or not the player has changed anything.</summary>
    public static event Action? OnCharacterEditorDismissed;

    private PhotoCharacter PhotoCharacter => createCharacter!.PhotoCharacter;

    private bool IsNew => createdCharacterExitCallback is not null;

    Trellum.UI.Overlay IDialog.Panel => editCharacterOverlay;

    protected override void OnCreated()
    {
        confirmButton.OnClick += Confirm;
        secondConfirmButton.OnClick += DeselectPart;
        closeButton.OnClick += Leave;
        resetButton.OnClick += ResetTransforms;
        editNameButton.OnClick += EditName;
        TakePhotoButton.OnClick += CaptureImage;
        animationEditMenuCaptureImageButton.OnClick += CaptureImageForAnimation;
        addAnimationButton.OnClick += () => ToggleMenu(AnimationSelectionMenu.MenuLabels.AddAnimations);
        editAnimationButton.OnClick += () => ToggleMenu(AnimationSelectionMenu.MenuLabels.EditAnimations);
        foreach (var entry in partButtons) entry.button.OnClick += () => SelectPart(entry.part);
        imageEditor.OnEditImageCreated += ChangeImageInBodyPart;
        imageEditor.OnNewHeadImagesCreated += ChangeHeadImages;
        imageEditor.OnResetEvent += ResetUIAfterImageCapture;
        GameLogic.OnGameSaveRequestedEvent += SavePlacements;
    }

    protected override void OnDestroyed()
    {
        StopListening();
        GameLogic.OnGameSaveRequestedEvent -= SavePlacements;
    }

    protected override void OnLateFrame() => placementEditor?.Update();

    /// <summary>Opens the editor for an existing character.</summary>
    /// <param name="characterName">The full name.</param>
    public void Initialize(DiyObjectType diyObjectType, string characterName)
    {
        if (createCharacter is not null || DiyCreatorList.Create(diyObjectType, characterName) is not { } sample) return;
        if (sample.Get<CreateCharacterFromImages>() is { } rig) Open(rig);
        sample.Destroy();
    }

    /// <summary>Opens the editor for a new character.</summary>
    /// <param name="postEditCallback">Called with the portrait when the character is finished.</param>
    /// <param name="cancelEditCallback">Called when the player discards the character.</param>
    public void InitializeforCreatedCharacter(SceneObject createdObject, Action<Picture> postEditCallback, Action cancelEditCallback)
    {
        createdCharacterExitCallback = postEditCallback;
        createdCharacterCancelCallback = cancelEditCallback;
        Open(createdObject.Get<CreateCharacterFromImages>()!);
    }

    void IDialog.Close()
    {
        if (!actualOverlay.Active) return; // the album is open
        if (isEditingAnimations) animationEditorMenu.TurnOffAnimationEditionMenu();
        else Leave();
    }

    /// <summary>Saves an existing character with a new portrait, and closes the editor.</summary>
    public void ResetGame()
    {
        if (createCharacter is null) return;
        DeselectPart();
        OnDisplayImageTaken(TakePortrait());
    }

    /// <summary>Finishes a new character and closes the editor.</summary>
    public void ExitForCreatedCharacter()
    {
        if (createCharacter is null || !IsNew) return;
        DeselectPart();
        OnCreatedCharacterDisplayImageTaken(TakePortrait());
    }

    /// <summary>Undoes the last move of a part. Photos aren't undone.</summary>
    [Operation]
    public void ResetTransforms() => placementEditor?.Undo();

    /// <summary>Discards a new character and closes the editor.</summary>
    [Operation]
    public void CancelEditingCreatedCharacter()
    {
        var onDiscarded = createdCharacterCancelCallback;
        ContinueReset();
        onDiscarded.Raise();
    }

    private void Open(CreateCharacterFromImages sample)
    {
        var character = sample.PhotoCharacter;
        Foreground.Take(this, coversWorld: true);
        editCharacterOverlay.Show();
        var preview = ObjectPreview.Make(sample.Object, characterParentUIRect, keep: static part =>
            part is CreateCharacterFromImages or EditCharacterScale or CharacterColliderHandler or CharacterLabel or Interactable or Box
                or DIYSerializer or DIYImageDataSerializer or Animator);
        preview.LocalScale = new Vector3(new Vector2(UIScale * GetEditorScale(character.Preset)), 1);
        createCharacter = preview.Get<CreateCharacterFromImages>()!;
        createCharacter.Show(character);
        placementEditor = new PartPlacementEditor(
            createCharacter, IsNew ? preview.Get<EditCharacterScale>() : null, characterParentBoundaryUIRect, selectedFrame, resetButton);
        preview.Get<CharacterColliderHandler>()?.SetupCharacterForEditing();
        transformationPlugin.SetShouldDeselect(false); // otherwise the press on a part's button would deselect the part again
        DIYEditorList.GetSavedDisplayName(character.Type, character.Id, out var name);
        if (!IsNew) nameText.Text = name;
        foreach (var entry in partButtons) entry.button.Interactable = createCharacter.GetBodyPart(entry.part) is not null;
        bodyPartSwitcher.Initialize(createCharacter);
        InitializeExpressions(createCharacter);
        StartListening();
        OnObjectDeselected();
    }

    /// <summary>Returns the scale at which small and large characters are as easy to touch as a child.</summary>
    private static float GetEditorScale(V3B.Preset preset) => preset switch
    {
        V3B.Preset.Small or V3B.Preset.Toy => 1.35f,
        V3B.Preset.Medium or V3B.Preset.MediumUpright => 1,
        _ => 0.74f,
    };

    private void Confirm()
    {
        if (IsNew) ExitForCreatedCharacter();
        else ResetGame();
    }

    /// <summary>
    /// Closes the editor. An existing character is saved. For a new one with photos, asks whether to keep it, so that a single tap
    /// can't delete the photos.
    /// </summary>
    private void Leave()
    {
        if (createCharacter is null) return;
        if (!IsNew) ResetGame();
        else if (PhotoCharacter.HasPhotos) AskToKeep();
        else CancelEditingCreatedCharacter();
    }

    private void AskToKeep()
    {
        keepPicture.Picture = PhotoCharacter.GetDisplayImage();
        keepQuestion.Show(ExitForCreatedCharacter);
    }

    private void OnDisplayImageTaken(Picture portrait)
    {
        var rig = createCharacter!;
        SetPortrait(portrait);
        OnDisplayImageTakenEvent.Raise(PhotoCharacter.Type, PhotoCharacter.Id, PhotoCharacter.GetDisplayImage()!);
        rig.SaveScale();
        rig.UpdateDisplayImage();
        rig.SerializeData();
        ContinueReset();
    }

    private void SetPortrait(Picture portrait)
    {
        PhotoCharacter.SetDisplayImage(new PixelBuffer(portrait));
        portrait.Destroy();
    }

    private void OnCreatedCharacterDisplayImageTaken(Picture portrait)
    {
        var onFinished = createdCharacterExitCallback;
        ContinueReset();
        onFinished.Raise(portrait);
    }

    /// <summary>Closes the editor, whatever was done in it.</summary>
    private void ContinueReset()
    {
        DeselectPart();
        StopListening();
        createCharacter.Alive()?.Object.Destroy();
        createCharacter = null;
        placementEditor = null;
        createdCharacterExitCallback = null;
        createdCharacterCancelCallback = null;
        editCharacterOverlay.Dismiss();
        Foreground.Leave(this);
        OnCharacterEditorDismissed.Raise();
    }

    private void StartListening()
    {
        transformationPlugin.OnObjectSelectedEvent += OnObjectSelected;
        transformationPlugin.OnObjectDeselectedEvent += OnObjectDeselected;
        transformationPlugin.OnObjectTransformedEvent += OnObjectTransformed;
        animationEditorMenu.onFrameSelectedEvent += OnAnimationFrameSelected;
    }

    private void StopListening()
    {
        transformationPlugin.OnObjectSelectedEvent -= OnObjectSelected;
        transformationPlugin.OnObjectDeselectedEvent -= OnObjectDeselected;
        transformationPlugin.OnObjectTransformedEvent -= OnObjectTransformed;
        animationEditorMenu.onFrameSelectedEvent -= OnAnimationFrameSelected;
    }

    /// <summary>Selects a part, or deselects it if it is selected.</summary>
    private void SelectPart(string part)
    {
        if (part == placementEditor?.SelectedPart) DeselectPart();
        else createCharacter.Alive()?.SelectObject(part);
    }

    private void DeselectPart() => transformationPlugin.ForceDeselect();

    private void OnObjectSelected(SceneObject part)
    {
        if (createCharacter.Alive() is not { } rig || part.Get<CharacterLabel>() is not { } label) return;
        var selectedPart = lastSelectedBodyPartLabel = $"{label.BodyLabel}";
        if (IsExpression(selectedPart)) rig.SetupCharacterForAnimationEditing(selectedPart);
        else rig.SetUpCharacterForEditing();
        selectionText.Text = $"{GetDisplayName(selectedPart)} selected";
        bodyPartSwitcher.Activate(selectedPart);
        characterAnimator.Alive()?.Enabled = false; // the character has to hold still
        HideMenus();
        ShowSelection(selectedPart);
    }

    private void OnObjectDeselected()
    {
        selectionText.Text = "";
        bodyPartSwitcher.Deactivate();
        ShowSelection(null);
    }

    private void OnObjectTransformed(bool shouldRemoveFromUploadLibrary) => placementEditor?.RecordChange();

    private void ShowSelection(string? selectedPart)
    {
        placementEditor?.Select(selectedPart);
        foreach (var entry in partButtons) entry.button.Get<Image>()!.Picture = entry.part == selectedPart ? chosenCard : card;
        var isAnySelected = selectedPart is not null;
        TakePhotoButton.Object.Active = secondConfirmButton.Object.Active = isAnySelected;
        confirmButton.Object.Active = !isAnySelected;
        animationEditMenuCaptureImageButton.Object.Active = isAnySelected;
    }

    private string GetDisplayName(string part) => displayNamesList.FindLast(entry => entry.inGameName == part)?.actualDisplayName ?? part;

    private void EditName()
    {
        if (IsNew || createCharacter is null) return; // a new character is named where it is made
        var type = PhotoCharacter.Type;
        var id = PhotoCharacter.Id;
        DisplayNameEditor.Ask(enterNamePanel, type, id, DIYObjectLibrary.GetNameWithoutDeviceId(id), nameText.Text, name =>
        {
            nameText.Text = name;
            foreach (var copy in DIYObjectLibrary.Instance?.GetClones(type, id) ?? []) copy.Alive()?.Get<DIYObject>()?.DisplayName = name;
            ObjectPicker.CharacterInstance?.UpdateDisplayNameForButton(type, id, name);
        });
    }

    /// <summary>Saves the positions of all parts. Also called when the game is saved.</summary>
    private void SavePlacements() => createCharacter?.SavePlacements();

    private Picture TakePortrait()
    {
        createCharacter!.SetUpCharacterForEditing();
        var cameraObject = portraitCamera.Object;
        var portraitCopy = ObjectPreview.Make(createCharacter.Object, cameraObject);
        portraitCopy.LocalScale = Vector3.One;
        var area = portraitCopy.AllBelow<Sprite>().Where(static sprite => !sprite.Bounds.IsEmpty)
            .Aggregate(Bounds.Empty, static (all, sprite) => all.With(sprite.Bounds));
        var half = new Vector2(Math.Max(area.Size.X, area.Size.Y) / 2);
        try
        {
            return portraitCamera.Capture(
                ImageProcessor.DisplaySize, ImageProcessor.DisplaySize, new Bounds(area.Center - half, area.Center + half),
                withInterface: false);
        }
        finally { portraitCopy.Destroy(); }
    }

    /// <summary>A part and the button that selects it.</summary>
    public sealed class PartButton
    {
        [Setup] public string part { get; private set; } = "";
        [Setup] public Button button { get; private set; } = null!;
    }

    /// <summary>The display name of a part.</summary>
    public sealed class DisplayNameData
    {
        [Setup] public string inGameName { get; private set; } = "";
        [Setup] public string actualDisplayName { get; private set; } = "";
    }
}
