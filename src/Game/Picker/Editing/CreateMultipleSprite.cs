using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Places;

namespace Game.Picker.Editing;

/// <summary>
/// Makes a character from photos: a few parts are photographed first, all others can follow in the editor or stay drawn.
/// The character is saved from its first photo on, even if the game ends in the editor.
/// </summary>
[NotForPacks]
public sealed class CreateMultipleSprite : PhotoCharacterCreator
{
    [Setup] private List<string> guideLinesDataList = []; // photographed before the editor opens
    [Setup] private List<string> skippableBodyParts = []; // those of them that can be skipped
    [Setup] private SceneObject? skipButton;
    [Setup] private List<string> animationsList = []; // the faces for eating
    [Setup] private CreateCharacterFromImages multipleCharacterPrefab = null!;
    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;
    [Setup] private CharacterEditorMenu characterEditorMenu = null!;

    private SceneObject? go; // the character while it is being made
    private Routine? creating;
    private bool isDiscarded;
    private bool isSkipping;
    private string currentBodyPartName = "";

    /// <summary>Raised when a new character has appeared in the place.</summary>
    public static event Action<SceneObject>? OnNewCharacterCreatedEvent;

    /// <summary>Raised with true when the player has finished a character.</summary>
    public static event Action<bool>? OnMasksFinishedEvent;

    /// <summary>Raised before each part is photographed.</summary>
    public static event Action? OnScalingFinishedEvent;

    private CreateCharacterFromImages? Rig => go.Alive()?.Get<CreateCharacterFromImages>();

    protected override bool CanHaveNoPhotos => true;

    /// <summary>Starts to make a new character.</summary>
    [Operation]
    public void OnMultipleCameraEnabled()
    {
        if (creating is null or { IsDone: true }) creating = StartRoutine(CreateCharacter());
    }

    /// <summary>Skips the present part, which stays drawn.</summary>
    [Operation]
    public void MoveAheadWithoutRegistering()
    {
        isSkipping = true;
        photoTaker.Leave();
    }

    /// <summary>Photographs another face of the character.</summary>
    [Operation]
    public void AddAnimations(string part) => StartRoutine(MoveAhead([part], static () => { }));

    /// <summary>Photographs the faces for eating.</summary>
    [Operation]
    public void AddEatingAnimations() => StartRoutine(MoveAhead(animationsList, static () => { }));

    /// <summary>Shows the face that was photographed last.</summary>
    [Operation]
    public void SetAnimations() => Rig?.SetupCharacterForAnimationEditing(currentBodyPartName);

    [Operation]
    public void TurnOFFAnimations() => Rig?.SetUpCharacterForEditing();

    /// <summary>Discards the character.</summary>
    [Operation]
    public void ResetAndDestroy()
    {
        isDiscarded = true;
        photoTaker.Leave();
    }

    /// <summary>Also saves the new name, unless there is no photo yet.</summary>
    public override void OnNameEntered(string entered)
    {
        base.OnNameEntered(entered);
        if (Rig?.PhotoCharacter is { Id: not "" } character) Save(character);
    }

    protected override CreateCharacterFromImages FindTemplate(V3B.Preset preset) => multipleCharacterPrefab;

    private IEnumerator<Wait> CreateCharacter()
    {
        var character = PhotoCharacter.CreateNew(DiyObjectType, V3B.Preset.Medium);
        Picture? portrait = null;
        isDiscarded = false;
        GameLogic.OnGameSaveRequestedEvent += SavePlacements;
        BeginNaming();
        GenerateName();
        go = CreateBody(character);
        Rig!.OnStartEdit();
        try
        {
            if (ARCamera.IsAvailable) yield return StartRoutine(MoveAhead(guideLinesDataList, ResetAndDestroy));
            if (!isDiscarded) characterEditorMenu.InitializeforCreatedCharacter(go, taken => portrait = taken, ResetAndDestroy);
            while (portrait is null && !isDiscarded)
            {
                if (character.HasNewPhotos) Save(character);
                yield return Wait.Frame;
            }
            if (isDiscarded)
            {
                Discard(character);
                yield break;
            }
            Complete(character, portrait!);
        }
        finally
        {
            GameLogic.OnGameSaveRequestedEvent -= SavePlacements;
            EndNaming();
            portrait?.Destroy();
            go.Alive()?.Destroy();
            go = null;
        }
        OnNewCharacterCreatedEvent.Raise(SpawnInPlace(character));
    }

    /// <summary>Saves the character after the player has finished it.</summary>
    private void Complete(PhotoCharacter character, Picture portrait)
    {
        Rig!.OnFinished();
        OnMasksFinishedEvent.Raise(true);
        character.SetDisplayImage(new PixelBuffer(portrait));
        Save(character);
        SavePlacements();
    }

    /// <summary>Photographs one part after the other, until the player goes back.</summary>
    private IEnumerator<Wait> MoveAhead(IEnumerable<string> parts, Action onBack)
    {
        foreach (var part in parts)
        {
            OnScalingFinishedEvent.Raise();
            currentBodyPartName = part;
            isSkipping = false;
            var request = new PhotoRequest(spriteMasker) { Title = part, Subject = CreateCharacterFromImages.GetSubject(part) };
            skipButton.Show(skippableBodyParts.Contains(part));
            try { yield return photoTaker.Take(request); }
            finally { skipButton.Show(false); }
            if (request.Photo is { } photo) OnConfirmCreateCharacter(part, photo);
            else if (!isSkipping)
            {
                onBack();
                yield break;
            }
        }
    }

    /// <summary>Adds a photo to the character, and saves it at once because it can't be taken again.</summary>
    private void OnConfirmCreateCharacter(string part, Picture photo)
    {
        if (Rig is not { } rig) return;
        rig.AddImageToBodyPart(part, photo, shouldScale: true);
        Save(rig.PhotoCharacter);
    }

    private void SavePlacements() => Rig?.SavePlacements();
}
