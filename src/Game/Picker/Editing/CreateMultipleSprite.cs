using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Places;

namespace Game.Picker.Editing;

/// <summary>
/// Makes somebody out of a paper doll: a few parts are photographed, the mat opens, and there she can get all others. What has no photo stays paper.
/// From her first photo on she is one of the people, even if the game ends on the mat.
/// </summary>
[NotForPacks]
public sealed class CreateMultipleSprite : PhotoPeopleMaker
{
    [Setup] private List<string> guideLinesDataList = []; // photographed before the mat opens
    [Setup] private List<string> skippableBodyParts = []; // of those; all others are needed
    [Setup] private SceneObject? skipButton;
    [Setup] private List<string> animationsList = []; // the faces that she makes while she eats
    [Setup] private CreateCharacterFromImages multipleCharacterPrefab = null!;
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;
    [Setup] private CharacterEditorMenu characterEditorMenu = null!;

    private SceneObject? go; // on the mat
    private Routine? creating;
    private bool isDiscarded;
    private bool isSkipping;
    private string currentBodyPartName = "";

    /// <summary>Somebody new has come into the room.</summary>
    public static event Action<SceneObject>? OnNewCharacterCreatedEvent;

    /// <summary>All photos are in their places.</summary>
    public static event Action<bool>? OnMasksFinishedEvent;

    /// <summary>The next part is photographed.</summary>
    public static event Action? OnScalingFinishedEvent;

    private CreateCharacterFromImages? Rig => go.Alive()?.Get<CreateCharacterFromImages>();

    protected override bool CanBeAllPaper => true;

    /// <summary>Begins with a new paper doll.</summary>
    [Operation]
    public void OnMultipleCameraEnabled()
    {
        if (creating is null or { IsDone: true }) creating = StartRoutine(CreatePerson());
    }

    /// <summary>This part stays paper.</summary>
    [Operation]
    public void MoveAheadWithoutRegistering()
    {
        isSkipping = true;
        photoDesk.Leave();
    }

    /// <summary>She gets one more face.</summary>
    [Operation]
    public void AddAnimations(string part) => StartRoutine(MoveAhead([part], static () => { }));

    /// <summary>She gets the faces that belong to eating.</summary>
    [Operation]
    public void AddEatingAnimations() => StartRoutine(MoveAhead(animationsList, static () => { }));

    /// <summary>She makes the face that was photographed last.</summary>
    [Operation]
    public void SetAnimations() => Rig?.SetupCharacterForAnimationEditing(currentBodyPartName);

    [Operation]
    public void TurnOFFAnimations() => Rig?.SetUpCharacterForEditing();

    /// <summary>Nobody comes of it.</summary>
    [Operation]
    public void ResetAndDestroy()
    {
        isDiscarded = true;
        photoDesk.Leave();
    }

    protected override CreateCharacterFromImages FindTemplate(V3B.Preset preset) => multipleCharacterPrefab;

    private IEnumerator<Wait> CreatePerson()
    {
        var person = PhotoPerson.Begin(DiyObjectType, V3B.Preset.Medium);
        Picture? portrait = null;
        isDiscarded = false;
        GameLogic.OnGameSaveRequestedEvent += KeepPlaces;
        BeginNaming();
        GenerateName();
        go = Make(person);
        Rig!.OnStartEdit();
        try
        {
            if (ARCamera.IsWithinReach) yield return StartRoutine(MoveAhead(guideLinesDataList, ResetAndDestroy));
            if (!isDiscarded) characterEditorMenu.InitializeforCreatedCharacter(go, taken => portrait = taken, ResetAndDestroy);
            while (portrait is null && !isDiscarded)
            {
                if (person.HasNewPhotos) Keep(person);
                yield return Wait.Frame;
            }
            if (isDiscarded)
            {
                Discard(person);
                yield break;
            }
            Complete(person, portrait!);
        }
        finally
        {
            GameLogic.OnGameSaveRequestedEvent -= KeepPlaces;
            EndNaming();
            portrait?.Destroy();
            go.Alive()?.Destroy();
            go = null;
        }
        OnNewCharacterCreatedEvent.Raise(BringIntoRoom(person));
    }

    /// <summary>The player is content with her.</summary>
    private void Complete(PhotoPerson person, Picture portrait)
    {
        Rig!.OnFinished();
        OnMasksFinishedEvent.Raise(true);
        person.SetDisplayImage(new PixelSheet(portrait));
        Keep(person);
        KeepPlaces();
    }

    /// <summary>One part after the other is photographed, until the child goes back.</summary>
    private IEnumerator<Wait> MoveAhead(IEnumerable<string> parts, Action onBack)
    {
        foreach (var part in parts)
        {
            OnScalingFinishedEvent.Raise();
            (currentBodyPartName, isSkipping) = (part, false);
            var request = new PhotoRequest(spriteMasker) { Title = part, Subject = CreateCharacterFromImages.SubjectOf(part) };
            skipButton.Show(skippableBodyParts.Contains(part));
            try { yield return photoDesk.Take(request); }
            finally { skipButton.Show(false); }
            if (request.Photo is { } photo) OnConfirmCreateCharacter(part, photo);
            else if (!isSkipping)
            {
                onBack();
                yield break;
            }
        }
    }

    /// <summary>She has it at once: it can't be taken again.</summary>
    private void OnConfirmCreateCharacter(string part, Picture photo)
    {
        if (Rig is not { } rig) return;
        rig.AddImageToBodyPart(part, photo, shouldScale: true);
        Keep(rig.Person);
    }

    private void KeepPlaces() => Rig?.KeepPlaces();
}
