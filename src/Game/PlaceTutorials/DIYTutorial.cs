using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.Editing;
using Game.Diy.Imaging;
using Game.Diy.People;
using Game.Guided;
using Game.Guided.Talking;
using Game.Picker;
using Game.PlaceTutorials.Snapping;
using Game.WorldModel;

namespace Game.PlaceTutorials;

/// <summary>
/// Teaches how to make an item from a photo, or how to find it in the catalogue, and then to put it on its spot.
/// Each step has a method, which also chooses the next step, so that subclasses can replace single steps.
/// </summary>
public partial class DIYTutorial : StepByStepTutorial
{
    private const float EndDelay = 0.2f;
    private const float SpotWidth = 2.6f;
    private const float CatalogueDelay = 1; // seconds in which the player sees the new item in the catalogue

    [Setup] private Dialogue introductionDialogues = null!;
    [Setup] private ReferenceImageHandler? referenceImageHandler;
    [Setup] private List<Picture> referenceImages = [];
    [Setup] private string referenceImageHeadline = "";
    [Setup] private Button? continueButton; // skips the pictures
    [Setup] private bool isObjectPlacementTutorial; // without pictures
    [Setup] private List<InteractableButtonsData> interactableButtonsDataList = [];
    [Setup] private string newMainCameraMessage = "";
    [Setup] private SceneObject? littleReferenceHandler; // shows the finished item at the beginning
    [Setup] private Image? littleReferenceImage;
    [Setup] private Picture? finalReferenceSprite;
    [Setup] private SceneObject? spawnPosition;
    [Setup] private SceneObject? spot;
    [Setup] private Dialogue? endDialogue;
    [Setup] private ObjectCreator? objectCreator;
    [Setup] private CustomEventData? nextTutorialTrigger;

    private readonly Dictionary<labels, Button> interactableButtonsMap = [];
    private bool isShowingPictures;

    /// <summary>The buttons that lead to the camera. For the catalogue, only the first one is needed.</summary>
    public enum @labels { mainCamera = 0, primaryMenu = 1, secondaryMenu = 2, mainCameraIpad = 3 }

    protected override bool IsInCatalogue =>
        Tutorial is TutorialManager.Tutorials.Cake or TutorialManager.Tutorials.Racket or TutorialManager.Tutorials.NewCake;

    protected override void OnCreated()
    {
        foreach (var data in interactableButtonsDataList) interactableButtonsMap.Add(data.label, data.button);
    }

    public override void Initialize()
    {
        // The viewfinder shows the outline of a person.
        if (Tutorial == TutorialManager.Tutorials.Outline) TutorialManager.currentTutorial = Tutorial;
        base.Initialize();
    }

    /// <summary>Cancels the tutorial without completing it, so that it starts again another time.</summary>
    [Operation]
    public void CancelTutorial()
    {
        if (Manager is { IsTutorialRunning: true } manager) manager.CancelTutorial();
        else Cancel();
    }

    protected override IEnumerator<Wait> Introduce()
    {
        LookAt(spot, spawnPosition); // the new item will be visible, wherever it appears
        yield return StartRoutine(Say(introductionDialogues));
        OnIntroductionDialoguesEnded();
        yield return Wait.While(() => isShowingPictures);
        HighlightMainCamera();
    }

    protected virtual void OnIntroductionDialoguesEnded()
    {
        if (!isObjectPlacementTutorial && referenceImages.Count > 0) ShowReferenceImageTutorial();
    }

    /// <summary>Shows a few pictures that explain how the item is made.</summary>
    protected virtual void ShowReferenceImageTutorial()
    {
        if (referenceImageHandler is null) return;
        isShowingPictures = true;
        referenceImageHandler.Object.Active = true;
        referenceImageHandler.InitializeMultiReferenceImageSetup(referenceImages, referenceImageHeadline, OnReferenceImageTutorialEnded);
        if (continueButton is null) return;
        continueButton.Object.Active = true;
        continueButton.OnClick += OnReferenceImageTutorialEnded;
    }

    protected virtual void OnReferenceImageTutorialEnded() => HidePictures();

    protected virtual void HidePictures()
    {
        isShowingPictures = false;
        referenceImageHandler.Alive()?.Object.Active = false;
        if (continueButton.Alive() is not { } button) return;
        button.OnClick -= OnReferenceImageTutorialEnded;
        button.Object.Active = false;
    }

    /// <summary>Highlights the first button. The guide who spoke last explains it.</summary>
    protected virtual void HighlightMainCamera()
    {
        littleReferenceHandler.Show(finalReferenceSprite is not null);
        if (finalReferenceSprite is not null) littleReferenceImage?.Picture = finalReferenceSprite;
        Continue(new Step
        {
            target = interactableButtonsMap[labels.mainCamera].Object, until = Until.Pressed, says = GetMainCameraDialogue(),
            then = IsInCatalogue || interactableButtonsMap.ContainsKey(labels.primaryMenu)
                ? HighLightPrimaryMenuButton
                : HighlightSecondaryMenuButton,
        });
    }

    protected virtual Dialogue? GetMainCameraDialogue() =>
        newMainCameraMessage.Length == 0
            ? null
            : Dialogue.FromLine(introductionDialogues.DialogueData[^1].speaker, Dialogue.Pose.Happy, newMainCameraMessage);

    /// <summary>Highlights the kind of item, unless its page is still open from another time.</summary>
    protected virtual void HighLightPrimaryMenuButton()
    {
        if (Find(IsInCatalogue ? nameof(WallpaperTutorial.Positions.subtab) : nameof(labels.secondaryMenu)) is not null)
            HighlightSecondaryMenuButton();
        else
        {
            Continue(new Step
            {
                targets = IsInCatalogue ? GetButtonsTo(WallpaperTutorial.Positions.tab) : GetButtonsTo(labels.primaryMenu),
                until = Until.Pressed, then = HighlightSecondaryMenuButton
            });
        }
    }

    /// <summary>Highlights the category in the catalogue, or else the camera. From there on, hints are enough.</summary>
    protected virtual void HighlightSecondaryMenuButton()
    {
        littleReferenceHandler.Show(false);
        if (IsInCatalogue)
        {
            Continue(new Step { pause = PageLoadDelay, then = HighlightCategory });
            return;
        }
        if (HasCameraReference) SetCameraTutorial();
        Continue(new Step
        {
            targets = [.. GetButtonsTo(labels.secondaryMenu), .. cameraButtons], until = Until.Spawned, isHint = true,
            then = DisableTutorial
        });
    }

    /// <summary>Called when the item was made and the place is visible again.</summary>
    protected virtual void DisableTutorial()
    {
        LeaveCamera();
        SetUpSnapping();
    }

    /// <summary>Asks the player to put the item on its spot.</summary>
    protected void SetUpSnapping() =>
        Continue(new Step { pause = IsInCatalogue ? 0 : CatalogueDelay, spot = spot, until = Until.Placed, then = ShowEndDialogue });

    /// <summary>Closes the catalogue before the item is put on its spot. It opens for each new item, and would hide both.</summary>
    protected override void Prepare(Step step)
    {
        base.Prepare(step);
        if (step.spot is null) return;
        ObjectPicker.ObjectInstance?.Hide();
        ObjectPicker.CharacterInstance?.Hide();
        ShowSpotFor(LastItem);
    }

    /// <summary>Moves a new item aside if it would hide the spot.</summary>
    protected void MoveAwayFromSpot(SceneObject? item)
    {
        if (item is null || spot.Alive() is not { } target || spawnPosition.Alive() is not { } spawnPoint) return;
        if (MathF.Abs(item.Position.X - target.Position.X) < SpotWidth) item.Position = item.Position with { X = spawnPoint.Position.X };
    }

    protected void ShowSpotFor(SceneObject? item)
    {
        spot.Show(true); // has to be active before the item searches for it
        if (item?.Get<Draggable>() is { } draggable) spot.Alive()?.Get<TutorialSnapPoint>()?.MoveToFurniture(draggable);
        if (item is not null && item.Get<TutorialSnappable>() is null)
        {
            item.Add<TutorialSnappable>(snappable =>
            {
                snappable.channel = Tutorial;
                snappable.ignoreDraggable = !TutorialManager.IsMainTutorial(Tutorial);
            });
        }
    }

    protected virtual void ShowEndDialogue()
    {
        if (endDialogue is not null) Continue(new Step { pause = EndDelay, says = endDialogue });
    }

    /// <summary>Completes the tutorial. The next one starts earlier if a character then holds or eats the item.</summary>
    protected void EndTutorial()
    {
        if (nextTutorialTrigger is not null)
        {
            if (objectCreator.Alive() is not null) nextTutorialTrigger.gameObject = objectCreator!.LastSpawnedObject;
            CustomEventDispatcher.SetEventData(nextTutorialTrigger);
        }
        Get<TutorialHandler>()?.EndTutorial(Tutorial, nextTutorialTrigger?.eventType ?? CustomEventType.None);
    }

    protected override void OnFinished() => EndTutorial();

    protected override void CleanUp()
    {
        if (isShowingPictures) HidePictures();
        LeaveCamera();
        littleReferenceHandler.Show(false);
        spot.Show(false);
        base.CleanUp();
    }

    protected override void Listen(bool on)
    {
        base.Listen(on);
        StopListeningToCamera();
        ObjectCreator.OnObjectSpawnedEvent -= SaveGameObjecToBeSpawned;
        V3B.OnCharacterSpawnedEvent -= SaveGameObjecToBeSpawned;
        if (!on) return;
        ObjectCreator.OnObjectSpawnedEvent += SaveGameObjecToBeSpawned;
        V3B.OnCharacterSpawnedEvent += SaveGameObjecToBeSpawned;
    }

    /// <summary>A button that the player has to press, and its label.</summary>
    public sealed class InteractableButtonsData
    {
        [Setup] public labels label { get; private set; }
        [Setup] public Button button { get; private set; } = null!;
    }
}
