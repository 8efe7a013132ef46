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
using Game.WorldModel.Made;

namespace Game.Picker.Editing;

/// <summary>
/// The mat on which people made from photos are changed, and on which new ones come into being. One more copy of her lies there:
/// whatever happens to it happens to her, everywhere.
/// </summary>
public sealed partial class CharacterEditorMenu : Component, IDialog
{
    [Setup] private Trellum.UI.Overlay editCharacterOverlay = null!;
    [Setup] private TransformationPlugin transformationPlugin = null!;
    [Setup] private SceneObject characterParentUIRect = null!; // where her feet stand
    [Setup] private float UIScale = 1; // of somebody as large as a child
    [Setup] private Button confirmButton = null!;
    [Setup] private Button closeButton = null!;
    [Setup] private Label nameText = null!;
    [Setup] private Button editNameButton = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private ConfirmOverlay keepQuestion = null!; // before somebody new is thrown away
    [Setup] private Image keepPicture = null!; // tells whom it is about
    [Setup] private Camera eye = null!; // takes her portrait, far from everything else

    private CreateCharacterFromImages? createCharacter;
    private EditCharacterScale? editCharacterScale; // for somebody new
    private Action<Picture>? createdCharacterExitCallback;
    private Action? createdCharacterCancelCallback;

    /// <summary>She was changed, and looks like this now: her kind, her whole name, her portrait.</summary>
    public static event Action<DiyObjectType, string, Picture>? OnDisplayImageTakenEvent;

    /// <summary>The player is done, whatever came of it.</summary>
    public static event Action? OnCharacterEditorDismissed;

    private PhotoPerson Person => createCharacter!.Person;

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
        foreach (var card in partButtons) card.button.OnClick += () => SelectPart(card.part);
        GameLogic.OnGameSaveRequestedEvent += KeepPlaces;
    }

    protected override void OnDestroyed()
    {
        StopListening();
        GameLogic.OnGameSaveRequestedEvent -= KeepPlaces;
    }

    /// <summary>Opens it for somebody who is known.</summary>
    /// <param name="characterName">Her whole name.</param>
    public void Initialize(DiyObjectType diyObjectType, string characterName)
    {
        if (createCharacter is not null || DiyCreatorList.Create(diyObjectType, characterName) is not { } sample) return;
        if (sample.Get<CreateCharacterFromImages>() is { } rig) Open(rig);
        sample.Destroy();
    }

    /// <summary>Opens it for somebody new.</summary>
    /// <param name="postEditCallback">She is finished, and looks like this.</param>
    /// <param name="cancelEditCallback">Nobody wants her.</param>
    public void InitializeforCreatedCharacter(SceneObject createdObject, Action<Picture> postEditCallback, Action cancelEditCallback)
    {
        (createdCharacterExitCallback, createdCharacterCancelCallback) = (postEditCallback, cancelEditCallback);
        Open(createdObject.Get<CreateCharacterFromImages>()!);
    }

    /// <summary>The cross of somebody known saves as well. Somebody new would lose her photos by one tap.</summary>
    void IDialog.Close()
    {
        if (!actualOverlay.Active) return; // the player's own album is open
        if (isEditingAnimations) animationEditorMenu.TurnOffAnimationEditionMenu();
        else Leave();
    }

    /// <summary>Somebody known is as she shall be: her portrait is taken, and all is written.</summary>
    public void ResetGame()
    {
        if (createCharacter is null) return;
        DeselectPart();
        OnDisplayImageTaken(TakePortrait());
    }

    /// <summary>Somebody new is as she shall be.</summary>
    public void ExitForCreatedCharacter()
    {
        if (createCharacter is null || !IsNew) return;
        DeselectPart();
        OnCreatedCharacterDisplayImageTaken(TakePortrait());
    }

    /// <summary>Nobody wants somebody new.</summary>
    [Operation]
    public void CancelEditingCreatedCharacter()
    {
        var discarded = createdCharacterCancelCallback;
        ContinueReset();
        discarded.Raise();
    }

    private void Open(CreateCharacterFromImages sample)
    {
        var person = sample.Person;
        Foreground.Take(this, coversWorld: true);
        editCharacterOverlay.Show();
        var shown = Likeness.Make(sample.Object, characterParentUIRect, keep: static part =>
            part is CreateCharacterFromImages or EditCharacterScale or CharacterColliderHandler or CharacterLabel or Interactable or Box or DIYSerializer or DIYImageDataSerializer or Animator);
        shown.LocalScale = new Vector3(new Vector2(UIScale * SizeOnMat(person.Preset)), 1);
        createCharacter = shown.Get<CreateCharacterFromImages>()!;
        createCharacter.Show(person);
        editCharacterScale = IsNew ? shown.Get<EditCharacterScale>() : null;
        shown.Get<CharacterColliderHandler>()?.SetupCharacterForEditing();
        transformationPlugin.SetShouldDeselect(false); // a card's own press would take back what it chose
        DIYEditorList.GetSavedDisplayName(person.Type, person.Id, out var name);
        if (!IsNew) nameText.Text = name;
        undoManager.Clear();
        undoManager.AddActionToUndoStack(default);
        foreach (var its in partButtons) its.button.Interactable = createCharacter.GetBodyPart(its.part) is not null;
        bodyPartSwitcher.Initialize(createCharacter);
        BeginWithFaces(createCharacter);
        StartListening();
        OnObjectDeselected();
    }

    /// <summary>Small and big ones are as easy to touch there as a child.</summary>
    private static float SizeOnMat(V3B.Preset preset) => preset switch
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

    private void Leave()
    {
        if (createCharacter is null) return;
        if (!IsNew) ResetGame();
        else if (Person.HasPhotos) AskToKeep();
        else CancelEditingCreatedCharacter();
    }

    private void AskToKeep()
    {
        keepPicture.Picture = Person.GetDisplayImage();
        keepQuestion.Show(ExitForCreatedCharacter);
    }

    private void OnDisplayImageTaken(Picture portrait)
    {
        var rig = createCharacter!;
        Person.SetDisplayImage(new PixelSheet(portrait));
        portrait.Destroy();
        OnDisplayImageTakenEvent.Raise(Person.Type, Person.Id, Person.GetDisplayImage()!);
        rig.SaveScale();
        rig.UpdateDisplayImage();
        rig.SerializeData();
        ContinueReset();
    }

    private void OnCreatedCharacterDisplayImageTaken(Picture portrait)
    {
        var finished = createdCharacterExitCallback;
        ContinueReset();
        finished.Raise(portrait);
    }

    /// <summary>Puts everything away.</summary>
    private void ContinueReset()
    {
        DeselectPart();
        StopListening();
        createCharacter.Alive()?.Object.Destroy();
        (createCharacter, editCharacterScale, createdCharacterExitCallback, createdCharacterCancelCallback) = (null, null, null, null);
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

    private void EditName()
    {
        if (IsNew || createCharacter is null) return; // whoever makes her asks for it
        var (type, id) = (Person.Type, Person.Id);
        Renaming.Ask(enterNamePanel, type, id, DIYObjectLibrary.GetNameWithoutDeviceId(id), nameText.Text, name =>
        {
            nameText.Text = name;
            foreach (var copy in DIYObjectLibrary.Instance?.GetClones(type, id) ?? []) copy.Alive()?.Get<DIYObject>()?.DisplayName = name;
            ObjectPicker.CharacterInstance?.UpdateDisplayNameForButton(type, id, name);
        });
    }

    /// <summary>How she lies is written when the game is saved, too.</summary>
    private void KeepPlaces() => createCharacter?.KeepPlaces();

    private Picture TakePortrait()
    {
        createCharacter!.SetUpCharacterForEditing();
        var studio = eye.Object;
        var sitter = Likeness.Make(createCharacter.Object, studio);
        sitter.LocalScale = Vector3.One;
        var area = sitter.AllBelow<Sprite>().Where(static sprite => !sprite.Bounds.IsEmpty).Aggregate(Bounds.Empty, static (all, sprite) => all.With(sprite.Bounds));
        var half = new Vector2(Math.Max(area.Size.X, area.Size.Y) / 2);
        try { return eye.Capture(ImageProcessor.DisplaySize, ImageProcessor.DisplaySize, new Bounds(area.Center - half, area.Center + half), withInterface: false); }
        finally { sitter.Destroy(); }
    }
}
