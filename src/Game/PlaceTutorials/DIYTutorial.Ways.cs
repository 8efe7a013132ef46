using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.Diy.Imaging;
using Game.Guided;
using Game.Picker;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Trellum.UI;

namespace Game.PlaceTutorials;

// The two ways to get an item: making it from a photo, and taking it from the catalogue.
public partial class DIYTutorial
{
    private const float CloseDelay = 0.5f;
    private const float PageLoadDelay = 0.4f; // the items on a page of the catalogue appear gradually
    private const string CatalogueCloseButton = "ThingCatalogue/Panel/Close";
    private const string AlbumButton = "ChoosePicture"; // beside the camera button

    [Setup] private List<string> cameraButtons = []; // names of the buttons that lead from the photo to the item
    [Setup] private Image? cameraReference; // shown over the camera's picture
    [Setup] private Picture? referenceSprite;
    [Setup] private Button? cameraOverlayButton; // hides the reference
    [Setup] private Button? resetButton; // for another photo

    [Setup] private string sectionName = ""; // a page of the catalogue
    [Setup] private string name = ""; // a category on that page
    [Setup] private string sectionButtonName = ""; // an item in that category

    private bool HasCameraReference =>
        Tutorial is TutorialManager.Tutorials.Ball or TutorialManager.Tutorials.Apple or TutorialManager.Tutorials.NewBall;

    /// <summary>Whether the camera can be used. Without it, the player chooses a picture from the album.</summary>
    protected static bool HasCamera =>
        Devices.Cameras.Count > 0 && Scenes.First<ARCamera>() is not { permissionState: ARCamera.PermissionState.DeniedAndDontAskAgain };

    /// <summary>Returns the names of all buttons up to this one, as targets of a step.</summary>
    protected List<string> GetButtonsTo(labels label) =>
        [.. interactableButtonsMap.Keys.Where(other => other <= label).Order().Select(static other => other.ToString())];

    protected List<string> GetButtonsTo(WallpaperTutorial.Positions position)
    {
        List<string> buttons = [nameof(labels.mainCamera)];
        for (var current = WallpaperTutorial.Positions.tab; current <= position; current++) buttons.Add(current.ToString());
        return buttons;
    }

    protected override SceneObject? Find(string path)
    {
        if (Enum.TryParse<labels>(path, out var label)) return GetIfVisible(FindButton(label));
        if (!Enum.TryParse<WallpaperTutorial.Positions>(path, out var position)) return SkipDisabledButton(base.Find(path));
        var pages = ObjectPicker.ObjectInstance?.Get<TabOverlay>();
        return GetIfVisible(position switch
        {
            WallpaperTutorial.Positions.tab => pages?.GetTabButton(sectionName)?.Object,
            WallpaperTutorial.Positions.subtab => pages?.GetSection(sectionName)?.Object.Child($"Kinds/Column/{name}"),
            _ => pages?.GetSection(sectionName)?.Get<ObjectPickerSection>()?.GetSectionButton(sectionButtonName)?.Object,
        });
    }

    private SceneObject? FindButton(labels label)
    {
        var button = interactableButtonsMap.GetValueOrDefault(label)?.Object;
        return label == labels.secondaryMenu && !HasCamera ? button?.Parent?.Child(AlbumButton) ?? button : button;
    }

    /// <summary>Highlights the category, unless the page already shows it.</summary>
    private void HighlightCategory()
    {
        if (Find(nameof(WallpaperTutorial.Positions.actual)) is not null) DisableObjectPickerButton();
        else
        {
            Continue(new Step
            {
                targets = GetButtonsTo(WallpaperTutorial.Positions.subtab), until = Until.Pressed, then = DisableObjectPickerButton
            });
        }
    }

    /// <summary>Highlights the item, and disables all others.</summary>
    protected virtual void DisableObjectPickerButton()
    {
        if (ObjectPickerTutorialContextSetter.Instance is { } catalogue)
        {
            catalogue.SetContext(sectionName);
            catalogue.GetSortingButton(sectionName, name);
            catalogue.GetTabSection(sectionName)?.DisableSectionButtons(exceptFor: sectionButtonName);
        }
        Continue(new Step
        {
            targets = GetButtonsTo(WallpaperTutorial.Positions.actual), until = Until.Spawned, then = SetObjectPickerContext,
        });
    }

    /// <summary>Whether the item can be put on the spot. Furniture and pictures, which players can photograph as well, can't.</summary>
    protected override bool IsWanted(SceneObject newItem) =>
        IsInCatalogue ? newItem.Name == sectionButtonName : newItem.Get<DIYStaticObject>() is null;

    /// <summary>Asks the player to close the catalogue once the item was taken out.</summary>
    protected virtual void SetObjectPickerContext()
    {
        ObjectPickerTutorialContextSetter.Instance?.Reset();
        Continue(new Step { pause = CloseDelay, targets = [CatalogueCloseButton], until = Until.Closed, then = SetUpForCake });
    }

    /// <summary>Lets the player bring the item to its spot.</summary>
    private void SetUpForCake() => SetUpSnapping();

    /// <summary>Shows what to photograph, on top of the camera's picture. It appears again for each further photo.</summary>
    private void SetCameraTutorial()
    {
        StopListeningToCamera();
        if (referenceSprite is not null) cameraReference?.Picture = referenceSprite;
        cameraReference?.Object.Active = referenceSprite is not null;
        cameraOverlayButton?.OnClick += DisableCameraTutorial;
        resetButton?.OnClick += SetCameraTutorial;
        ImagePreviewer.OnImagePreviewrDismissed += CancelTutorial;
        ObjectCreator.OnPickImageFailedEvent += CancelTutorial;
    }

    private void DisableCameraTutorial() => cameraReference.Alive()?.Object.Active = false;

    protected void LeaveCamera()
    {
        DisableCameraTutorial();
        StopListeningToCamera();
    }

    private void StopListeningToCamera()
    {
        cameraOverlayButton.Alive()?.OnClick -= DisableCameraTutorial;
        resetButton.Alive()?.OnClick -= SetCameraTutorial;
        ImagePreviewer.OnImagePreviewrDismissed -= CancelTutorial;
        ObjectCreator.OnPickImageFailedEvent -= CancelTutorial;
    }

    protected override void OnTaken(SceneObject newItem)
    {
        if (newItem.Get<Draggable>() is { IsFalling: true }) SaveGameObjecToBeSpawned(newItem); // it was tapped, not dragged out
        else base.OnTaken(newItem);
    }

    /// <summary>Moves a new item to where nothing hides it, and continues with it.</summary>
    private void SaveGameObjecToBeSpawned(SceneObject newItem)
    {
        if (spawnPosition.Alive() is { } place) newItem.Position = place.Position;
        CompleteStepWith(newItem);
    }

    /// <summary>Ignores a disabled button if another one can be pressed: an empty photo can't be confirmed, only taken again.</summary>
    private SceneObject? SkipDisabledButton(SceneObject? part) =>
        part?.Get<Button>() is { Interactable: false }
            && cameraButtons.Exists(path => base.Find(path)?.Get<Button>() is { Interactable: true })
            ? null
            : part;

    protected static SceneObject? GetIfVisible(SceneObject? part) => part is { IsDestroyed: false, IsActive: true } ? part : null;
}
