using System.Numerics;
using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Diy.AugmentedReality;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Diy.Imaging;

/// <summary>Makes things of one kind out of photos: from the camera or the album to a thing in the room, and again after each start.</summary>
public partial class ObjectCreator : Component, IDiyObjectCreator, IDIYObjectEditor
{
    private const string SPAWNED_OBJECT_ANIM_TRIGGER = "OnDiyObjectSpawned";
    private const int NumbersForNameless = 1000;
    private const float Spread = 2; // around the middle of the view

    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private ObjectSpriteMasker spriteMasker = null!;
    [Setup] private DiyDefaultNames diyDefaultNames = null!;
    [Setup] private EnterNamePanel enterNamePanel = null!;
    [Setup] private Label nameText = null!;
    [Setup] private Button editNameButton = null!;
    [Setup] private string title = ""; // "Table" and "Chair" also choose the frame for a picture from the album
    [Setup] private Image? targetImage; // shows over the camera's picture where the thing belongs
    [Setup] private Picture? targetSprite;
    [Setup] private Image? tutorial_Guideline;
    [Setup] private ImagePicker? imagePicker;

    private Picture? outlineSprite;
    private SceneObject? createdObject;
    private string enteredName = "";

    /// <summary>A thing has just been made from a photo.</summary>
    public static event Action<SceneObject>? OnNewObjectCreatedEvent;

    /// <summary>A thing or person that can be had from now on: its kind, its picture (256 dots at most), its whole name, and what the player calls it.</summary>
    public static event Action<DiyObjectType, Picture, string, string>? OnObjectCreatedEvent;

    /// <summary>What was made stands before its maker.</summary>
    public static event Action<SceneObject>? OnObjectSpawnedEvent;

    /// <summary>Something from the gallery can be had from now on. This one goes at once.</summary>
    public static event Action<SceneObject>? OnDownloadedObjectCreatedEvent;

    /// <summary>What the player chose from the album is no picture.</summary>
    public static event Action? OnPickImageFailedEvent;

    public SceneObject? LastSpawnedObject { get; protected set; }

    public static void Announce(SceneObject created) => OnNewObjectCreatedEvent.Raise(created);

    public static void Announce(DiyObjectType type, Picture displayImage, string objectName, string displayName) => OnObjectCreatedEvent.Raise(type, displayImage, objectName, displayName);

    public static void AnnounceSpawned(SceneObject created) => OnObjectSpawnedEvent.Raise(created);

    /// <summary>Opens the camera.</summary>
    [Operation]
    public void OnCameraEnabled() => StartRoutine(MakeFromPhoto(isPicked: false));

    /// <summary>Lets the player choose one of their own pictures.</summary>
    [Operation]
    public void OnPickImage() => StartRoutine(MakeFromPhoto(isPicked: true));

    /// <summary>The same, through the window that belongs to this kind of thing.</summary>
    [Operation]
    public void PickImageFromGallery()
    {
        OnPickImage();
        imagePicker?.PickImage();
    }

    /// <summary>A guide for the next photo.</summary>
    public void SetOutlineSprite(Picture? sprite) => outlineSprite = sprite;

    /// <summary>
    /// Makes a thing, asleep, and writes it down: first how large it is and what it is called, then its pictures.
    /// All of them come at once, and only with them it exists, so a kill at any moment leaves a whole thing or none.
    /// </summary>
    /// <param name="gameObjectName">What the player calls it; a number, if that is blank.</param>
    public void CreateObject(Picture texture, string gameObjectName)
    {
        ForgetUnused();
        var isNameless = string.IsNullOrWhiteSpace(gameObjectName);
        var name = DIYObjectLibrary.Instance!.MakeName(isNameless ? $"{Chance.Dice.Next(NumbersForNameless)}" : gameObjectName);
        diySerializer.SetObjectDisplayName(name, isNameless ? DIYObjectLibrary.GetNameWithoutDeviceId(name) : gameObjectName);
        diySerializer.SetObjectRotationAndScale(name, 0, FindFirstScale(texture));
        var display = ImageProcessor.MakeDisplayImage(new PixelSheet(texture));
        var files = diySerializer.SaveImages([(display, $"{name}_{DIYSerializer.DISPLAY_IMAGE_SUFFIX}"), (texture, name)]);
        photos.Keep(files[0], display);
        photos.Keep(files[1], texture);
        Register(name, files, display);
        createdObject = Create(files, name);
        if (createdObject is not null && !DiyObjectTypeHelper.isBackground(DiyObjectType)) CreateTrackingImages.AddImageData(display, createdObject);
    }

    /// <summary>Lets what was made fall into the room, near the middle of what is seen.</summary>
    public void SpawnObject()
    {
        if (createdObject.Alive() is not { } created) return;
        (LastSpawnedObject, createdObject) = (created, null);
        created.Active = true;
        Arrival.Put(created, new Vector3(Arrival.MiddleBesideCatalogue + new Vector2(Chance.Dice.NextSingle(), Chance.Dice.NextSingle()) * (2 * Spread) - new Vector2(Spread), 0));
        AnnounceSpawned(created);
        created.Get<DIYObject>()!.DisableTouchGestures();
        created.Get<Draggable>()?.Spawned(true);
        created.Get<Animator>()?.SetTrigger(SPAWNED_OBJECT_ANIM_TRIGGER);
    }

    /// <summary>The player took the picture over: the room comes back, and the thing with it.</summary>
    protected virtual void OnAccept() => SpawnObject();

    /// <summary>What was made and isn't shown yet.</summary>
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
            Subject = DiyObjectType == DiyObjectType.StaticBG ? PhotoSubject.Drawing : PhotoSubject.Thing,
        };
        if (!isPicked) imagePicker?.PickImage(); // whose camera sleeps goes on to the album
        spriteMasker.OnPhotoTakenEvent += OnPictureTaken;
        spriteMasker.onImageConfirmedEvent += OnConfirmed;
        editNameButton.OnClick += EditName;
        if (targetSprite is not null) targetImage?.Picture = targetSprite;
        ShowGuideline(outlineSprite);
        try { yield return photoDesk.Take(request); }
        finally { OnResetAndDestroy(); }
        if (request.WasUnreadable) OnPickImageFailedEvent.Raise();
    }

    /// <summary>However the player leaves, nobody listens any more, and the next thing begins without a name.</summary>
    private void OnResetAndDestroy()
    {
        spriteMasker.OnPhotoTakenEvent -= OnPictureTaken;
        spriteMasker.onImageConfirmedEvent -= OnConfirmed;
        editNameButton.OnClick -= EditName;
        ShowGuideline(null);
        imagePicker?.PutAway();
        enteredName = "";
    }

    private void OnPictureTaken(Picture photo) => GenerateName();

    /// <summary>Proposes a name for whoever doesn't want to find one.</summary>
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

    /// <summary>The place's own buttons come back first: the catalogue opens beside what was made.</summary>
    private void Accept()
    {
        spriteMasker.OnAcceptEvent -= Accept;
        photoDesk.Leave();
        OnAccept();
    }

    private void ShowGuideline(Picture? outline)
    {
        if (tutorial_Guideline.Alive() is not { } guideline) return;
        guideline.Object.Active = outline is not null;
        guideline.Picture = outline;
    }
}
