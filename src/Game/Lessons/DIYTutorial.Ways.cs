using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.Diy.Imaging;
using Game.Guided;
using Game.Picker;
using Game.WorldModel;
using Trellum.UI;

namespace Game.Lessons;

// The ways: through the camera, and through the catalogue.
public partial class DIYTutorial
{
    private const float PauseBeforeClosing = 0.5f;
    private const float PauseToFillPage = 0.4f; // what lies on a page of the catalogue comes little by little
    private const string CatalogueCloseButton = "ThingCatalogue/Panel/Close";
    private const string AlbumButton = "ChoosePicture"; // beside the one that leads to the camera

    [Setup] private List<string> cameraButtons = []; // names of those that are pressed until the photo has become a thing
    [Setup] private Image? cameraReference; // lies on what the camera sees
    [Setup] private Picture? referenceSprite;
    [Setup] private Button? cameraOverlayButton; // takes that away
    [Setup] private Button? resetButton; // one more photo

    [Setup] private string sectionName = ""; // a page of the catalogue
    [Setup] private string name = ""; // a kind of things there
    [Setup] private string sectionButtonName = ""; // the thing

    private bool HasCameraReference => Tutorial is TutorialManager.Tutorials.Ball or TutorialManager.Tutorials.Apple or TutorialManager.Tutorials.NewBall;

    /// <summary>Without a camera, or where it may not look, there is still the album.</summary>
    protected static bool HasCamera => Devices.Cameras.Count > 0 && Scenes.First<ARCamera>() is not { permissionState: ARCamera.PermissionState.DeniedAndDontAskAgain };

    /// <summary>Names of the buttons up to this one. Whichever is the furthest that can be seen is lit.</summary>
    protected List<string> WayTo(labels label) => [.. interactableButtonsMap.Keys.Where(known => known <= label).Order().Select(static known => known.ToString())];

    protected List<string> WayTo(WallpaperTutorial.Positions position)
    {
        List<string> way = [nameof(labels.mainCamera)];
        for (var next = WallpaperTutorial.Positions.tab; next <= position; next++) way.Add(next.ToString());
        return way;
    }

    protected override SceneObject? Find(string path)
    {
        if (Enum.TryParse<labels>(path, out var label)) return InSight(FindButton(label));
        if (!Enum.TryParse<WallpaperTutorial.Positions>(path, out var position)) return InPlaceOfOthers(base.Find(path));
        var pages = ObjectPicker.ObjectInstance?.Get<TabOverlay>();
        return InSight(position switch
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

    /// <summary>The page may show that kind already.</summary>
    private void HighlightKind()
    {
        if (Find(nameof(WallpaperTutorial.Positions.actual)) is not null) DisableObjectPickerButton();
        else Continue(new Step { way = WayTo(WallpaperTutorial.Positions.subtab), until = Until.Pressed, then = DisableObjectPickerButton });
    }

    /// <summary>The kind is chosen: now the thing itself, and nothing else.</summary>
    protected virtual void DisableObjectPickerButton()
    {
        if (ObjectPickerTutorialContextSetter.Instance is { } catalogue)
        {
            catalogue.SetContext(sectionName);
            catalogue.GetSortingButton(sectionName, name);
            catalogue.GetTabSection(sectionName)?.DisableSectionButtons(exceptFor: sectionButtonName);
        }
        Continue(new Step { way = WayTo(WallpaperTutorial.Positions.actual), until = Until.Spawned, then = SetObjectPickerContext });
    }

    /// <summary>The thing is taken out, and the catalogue in its way.</summary>
    protected virtual void SetObjectPickerContext()
    {
        ObjectPickerTutorialContextSetter.Instance?.Reset();
        Continue(new Step { pause = PauseBeforeClosing, way = [CatalogueCloseButton], until = Until.Closed, then = SetUpForCake });
    }

    /// <summary>The place is the player's again, until the thing is on its spot.</summary>
    private void SetUpForCake() => SetUpSnapping();

    /// <summary>Shows on the camera's picture what a photo is needed of. Each new try shows it again.</summary>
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

    protected override void OnTaken(SceneObject thing)
    {
        if (thing.Get<Draggable>() is { IsFalling: true }) SaveGameObjecToBeSpawned(thing); // it wasn't pulled out
        else base.OnTaken(thing);
    }

    /// <summary>The lesson goes on with it, and it falls where nothing hides it.</summary>
    private void SaveGameObjecToBeSpawned(SceneObject thing)
    {
        if (spawnPosition.Alive() is { } place) thing.Position = place.Position;
        GoOnWith(thing);
    }

    /// <summary>What can't be pressed makes way for what can: nothing comes of an empty photo but another one.</summary>
    private SceneObject? InPlaceOfOthers(SceneObject? part) =>
        part?.Get<Button>() is { Interactable: false } && cameraButtons.Exists(path => base.Find(path)?.Get<Button>() is { Interactable: true }) ? null : part;

    protected static SceneObject? InSight(SceneObject? part) => part is { IsGone: false, IsActive: true } ? part : null;
}
