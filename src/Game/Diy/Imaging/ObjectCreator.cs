using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Diy.AugmentedReality;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.Imaging;

/// <summary>Makes items of one kind from photos, and registers them again after each start of the game.</summary>
public partial class ObjectCreator : Component, IDiyObjectCreator, IDIYObjectEditor
{
    private const string SPAWNED_OBJECT_ANIM_TRIGGER = "OnDiyObjectSpawned";
    private const int MaxRandomNumber = 1000;
    private const float MaxSpawnDistance = 2; // largest distance from the middle of the view

    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;
    [Setup] private DiyDefaultNames diyDefaultNames = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private Label nameText = null!;
    [Setup] private Button editNameButton = null!;
    [Setup] private string title = ""; // "Table" and "Chair" also select the frame for pictures from the album
    [Setup] private Image? targetImage; // shows over the camera's picture where the item should be
    [Setup] private Picture? targetSprite;
    [Setup] private Image? tutorial_Guideline;
    [Setup] private ImagePicker? imagePicker;

    private Picture? outlineSprite;
    private SceneObject? createdObject;
    private string enteredName = "";

    /// <summary>Raised when an item was made from a photo.</summary>
    public static event Action<SceneObject>? OnNewObjectCreatedEvent;

    /// <summary>Raised when an item or a character becomes available: with its kind, small picture, full name and display name.</summary>
    public static event Action<DiyObjectType, Picture, string, string>? OnObjectCreatedEvent;

    /// <summary>Raised when a new item appears in the place.</summary>
    public static event Action<SceneObject>? OnObjectSpawnedEvent;

    /// <summary>Raised when an item from the gallery becomes available. The copy that is passed is destroyed right afterwards.</summary>
    public static event Action<SceneObject>? OnDownloadedObjectCreatedEvent;

    /// <summary>Raised when the file chosen from the album isn't a readable picture.</summary>
    public static event Action? OnPickImageFailedEvent;

    public SceneObject? LastSpawnedObject { get; protected set; }

    public static void Announce(SceneObject created) => OnNewObjectCreatedEvent.Raise(created);

    public static void Announce(DiyObjectType type, Picture displayImage, string objectName, string displayName) =>
        OnObjectCreatedEvent.Raise(type, displayImage, objectName, displayName);

    public static void AnnounceSpawned(SceneObject created) => OnObjectSpawnedEvent.Raise(created);

    /// <summary>Opens the camera to make an item.</summary>
    [Operation]
    public void OnCameraEnabled() => StartRoutine(MakeFromPhoto(isPicked: false));

    /// <summary>Lets the player choose a picture from the album to make an item.</summary>
    [Operation]
    public void OnPickImage() => StartRoutine(MakeFromPhoto(isPicked: true));

    /// <summary>Opens the album, and shows the mask for this kind of item over the picture.</summary>
    [Operation]
    public void PickImageFromGallery()
    {
        OnPickImage();
        imagePicker?.PickImage();
    }

    /// <summary>Sets the outline that is shown with the next photo; null for none.</summary>
    public void SetOutlineSprite(Picture? sprite) => outlineSprite = sprite;

    /// <summary>
    /// Creates an inactive item and saves it: first its size and name, then all pictures at once. The item only exists with its pictures,
    /// so that after a crash at any moment it is either complete or not there.
    /// </summary>
    /// <param name="gameObjectName">The name given by the player. If it is blank, the name is a number.</param>
    public void CreateObject(Picture texture, string gameObjectName)
    {
        ReleaseUnusedPhotos();
        var isNameless = string.IsNullOrWhiteSpace(gameObjectName);
        var name = DIYObjectLibrary.Instance!.MakeName(isNameless ? $"{GameRandom.Shared.Next(MaxRandomNumber)}" : gameObjectName);
        diySerializer.SetObjectDisplayName(name, isNameless ? DIYObjectLibrary.GetNameWithoutDeviceId(name) : gameObjectName);
        diySerializer.SetObjectRotationAndScale(name, 0, GetInitialScale(texture));
        var display = ImageProcessor.MakeDisplayImage(new PixelBuffer(texture));
        var files = diySerializer.SaveImages([(display, $"{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}"), (texture, name)]);
        photos.Add(files[0], display);
        photos.Add(files[1], texture);
        Register(name, files, display);
        createdObject = Create(files, name);
        if (createdObject is not null && !DiyObjectTypeHelper.isBackground(DiyObjectType))
            CreateTrackingImages.AddImageData(display, createdObject);
    }

    /// <summary>Lets the new item fall into the room, near the middle of the view.</summary>
    public void SpawnObject()
    {
        if (createdObject.Alive() is not { } created) return;
        LastSpawnedObject = created;
        createdObject = null;
        created.Active = true;
        var randomOffset = new Vector2(GameRandom.Shared.NextSingle(), GameRandom.Shared.NextSingle()) * (2 * MaxSpawnDistance);
        var position = FreePlaceFinder.MiddleBesideCatalogue + randomOffset - new Vector2(MaxSpawnDistance);
        FreePlaceFinder.PlaceInView(created, new Vector3(position, 0));
        AnnounceSpawned(created);
        created.Get<DIYObject>()!.DisableTouchGestures();
        created.Get<Draggable>()?.Spawned(true);
        created.Get<Animator>()?.SetTrigger(SPAWNED_OBJECT_ANIM_TRIGGER);
    }

    /// <summary>Called when the player has accepted the picture and the room is visible again.</summary>
    protected virtual void OnAccept() => SpawnObject();

    /// <summary>Returns the new item if it hasn't been shown yet.</summary>
    protected SceneObject? TakeCreatedObject()
    {
        var created = createdObject.Alive();
        createdObject = null;
        return created;
    }

    private IEnumerator<Wait> MakeFromPhoto(bool isPicked)
    {
        var request = new PhotoRequest(spriteMasker)
        {
            IsFromAlbum = isPicked, Title = title, IsNamed = true, IsSquare = DiyObjectType != DiyObjectType.Chair,
            Subject = DiyObjectType == DiyObjectType.StaticBG ? PhotoSubject.Drawing : PhotoSubject.Item,
        };
        if (!isPicked) imagePicker?.PickImage(); // if the camera can't be used, the player continues with the album
        spriteMasker.OnPhotoTakenEvent += OnPictureTaken;
        spriteMasker.onImageConfirmedEvent += OnConfirmed;
        editNameButton.OnClick += EditName;
        if (targetSprite is not null) targetImage?.Picture = targetSprite;
        ShowGuideline(outlineSprite);
        try { yield return photoTaker.Take(request); }
        finally { OnResetAndDestroy(); }
        if (request.WasUnreadable) OnPickImageFailedEvent.Raise();
    }

    /// <summary>Removes the event handlers and the entered name, however the player has left.</summary>
    private void OnResetAndDestroy()
    {
        spriteMasker.OnPhotoTakenEvent -= OnPictureTaken;
        spriteMasker.onImageConfirmedEvent -= OnConfirmed;
        editNameButton.OnClick -= EditName;
        ShowGuideline(null);
        imagePicker?.HideMask();
        enteredName = "";
    }

    private void OnPictureTaken(Picture photo) => GenerateName();

    /// <summary>Suggests a name, unless the player has entered one.</summary>
    private void GenerateName()
    {
        if (string.IsNullOrWhiteSpace(enteredName)) enteredName = diyDefaultNames.GetDefaultNameFor(DiyObjectType);
        nameText.Text = enteredName;
    }

    private void EditName() => enterNamePanel.Show(OnNameEntered, DIYObjectLibrary.Instance!.GetTakenNamesFor(DiyObjectType), enteredName);

    private void OnNameEntered(string name) => nameText.Text = enteredName = name;

    private void OnConfirmed(Picture finalTexture)
    {
        CreateObject(finalTexture, enteredName);
        if (createdObject is null) return;
        Announce(createdObject);
        spriteMasker.OnAcceptEvent += Accept;
        spriteMasker.OnAccept();
    }

    /// <summary>Shows the buttons of the place before the item, since the catalogue opens together with the item.</summary>
    private void Accept()
    {
        spriteMasker.OnAcceptEvent -= Accept;
        photoTaker.Leave();
        OnAccept();
    }

    private void ShowGuideline(Picture? outline)
    {
        if (tutorial_Guideline.Alive() is not { } guideline) return;
        guideline.Object.Active = outline is not null;
        guideline.Picture = outline;
    }
}
