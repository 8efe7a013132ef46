using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.AugmentedReality;
using Game.Diy.Imaging;
using Game.Picker;

namespace Game.Diy.People;

/// <summary>Makes somebody out of one photo of her whole body: it is cut into the parts of a paper doll, which falls into the room.</summary>
public sealed class V3B : PhotoPeopleMaker
{
    internal const string Title = "Person";

    [Setup] private List<MaskPresets> maskData = []; // for the camera
    [Setup] private List<MaskPresets> pickedImageMaskData = []; // for pictures from the album
    [Setup] private Image? guideline;
    [Setup] private Image? pickedImageGuideline;
    [Setup] private PlacementIndicator? placementIndicator; // shows the outline on the camera's picture
    [Setup] private PhotoDesk photoDesk = null!;
    [Setup] private V3BMasker spriteMasker = null!;
    [Setup] private Button? characterPickerButton; // opens the page of people

    private readonly Dictionary<Preset, V3BMaskData> presetMaskDataMap = [];
    private Preset outline; // in which the last photo lies

    /// <summary>Somebody new has come into the room.</summary>
    public static event Action<SceneObject>? OnCharacterSpawnedEvent;

    /// <summary>How tall somebody is, or a toy that is as stout as a teddy; upright ones have their arms down. The number stands in the names of her pictures.</summary>
    public enum Preset { Small = 0, Medium = 1, Big = 2, Toy = 3, MediumUpright = 4, BigUpright = 5 }

    /// <summary>The outline that lies on the picture.</summary>
    public Preset CurrentPreset { get; private set; } = Preset.Medium;

    private V3BMaskData currentMaskData => presetMaskDataMap[CurrentPreset];

    protected override void OnCreated()
    {
        Choose(maskData, SwitchPreset);
        Choose(pickedImageMaskData, SwitchPresetPickedImage);
        PlacementIndicator.OnCharacterOverlayChanged += ChangePreset;
        ObjectPicker.OnAddDiyCharacterEvent += StartCapture;
        ObjectPicker.OnAddDiyPickedImageCharacterEvent += PickImageFromCharacterPicker;
        base.OnCreated();

        void Choose(List<MaskPresets> presets, Action<Preset> onChosen)
        {
            foreach (var its in presets)
            {
                presetMaskDataMap[its.preset] = its.maskData;
                its.toggle?.Changed += isOn => { if (isOn) onChosen(its.preset); };
            }
        }
    }

    protected override void OnDestroyed()
    {
        PlacementIndicator.OnCharacterOverlayChanged -= ChangePreset;
        ObjectPicker.OnAddDiyCharacterEvent -= StartCapture;
        ObjectPicker.OnAddDiyPickedImageCharacterEvent -= PickImageFromCharacterPicker;
        base.OnDestroyed();
    }

    /// <summary>The next photo begins with this outline.</summary>
    [Operation]
    public void Expect(Preset preset) => CurrentPreset = preset;

    /// <summary>Opens the camera: somebody stands in the outline of her size.</summary>
    [Operation]
    public void StartCapture()
    {
        placementIndicator?.SetCharacterPlacementOverlay((int)CurrentPreset);
        StartRoutine(MakeFromPhoto(BeginRequest(isPicked: false)));
    }

    /// <summary>The same with one of the player's own pictures, which is laid behind the outline.</summary>
    [Operation]
    public void OnPickImage()
    {
        ResetPresetButtonsForPickedImage();
        StartRoutine(MakeFromPhoto(BeginRequest(isPicked: true)));
    }

    /// <summary>The same for whoever comes from the page of people: without a picture, she is back there.</summary>
    [Operation]
    public void PickImageFromCharacterPicker() => StartRoutine(PickOrReturn());

    /// <summary>The same by its number; a size that nobody knows changes nothing.</summary>
    public void ChangePreset(int preset)
    {
        if (maskData.Find(its => (int)its.preset == preset) is { } known) SwitchPreset(known.preset);
    }

    /// <summary>The outline that lies on the camera's picture.</summary>
    public void SwitchPreset(Preset preset)
    {
        CurrentPreset = preset;
        guideline?.Picture = currentMaskData.FullMaskDotted;
        ResetPresetButtonsForPickedImage(); // whose camera sleeps goes on to the album
    }

    /// <summary>The outline that lies on a picture from the album.</summary>
    public void SwitchPresetPickedImage(Preset preset)
    {
        CurrentPreset = preset;
        pickedImageGuideline?.Picture = currentMaskData.FullMask;
    }

    /// <summary>The album begins with the outline that the camera would begin with.</summary>
    public void ResetPresetButtonsForPickedImage()
    {
        pickedImageMaskData.Find(its => its.preset == CurrentPreset)?.toggle?.IsOn = true;
        SwitchPresetPickedImage(CurrentPreset);
    }

    /// <summary>The child likes the photo, which is cut out of its backdrop: somebody comes of it. Kept are all parts of her, or none.</summary>
    public void Build(Picture fullTexture)
    {
        var photo = new PixelSheet(fullTexture);
        LayIntoOutline(photo);
        Make(photo);
    }

    protected override CreateCharacterFromImages? FindTemplate(Preset preset) => presetMaskDataMap.GetValueOrDefault(preset)?.CharacterCreator;

    /// <summary>What she will look like.</summary>
    private void LayIntoOutline(PixelSheet photo) => outline = new OutlineChoice(presetMaskDataMap).Lay(photo, CurrentPreset);

    private void Make(PixelSheet photo)
    {
        var (person, its) = (PhotoPerson.Begin(DiyObjectType, outline), presetMaskDataMap[outline]);
        its.PrepareMasks();
        var parts = its.BodyPartsToMasksData.AsParallel().AsOrdered().Select(part => (part.part, Photo: its.Cut(photo, part.mask).ToPicture())).ToList();
        foreach (var (part, cut) in parts) person.SetPhoto(part, cut);
        ImageProcessor.AutoCrop(photo);
        person.SetDisplayImage(photo);
        foreach (var fresh in person.NewPhotos) TextureMemoryManager.Add(fresh, this); // else they would be read again for the room
        Keep(person);
        OnCharacterSpawnedEvent.Raise(BringIntoRoom(person));
        TextureMemoryManager.ReleaseAllAsync(this);
    }

    private PhotoRequest BeginRequest(bool isPicked) => new(spriteMasker) { IsFromAlbum = isPicked, Title = Title, Subject = PhotoSubject.Person, IsNamed = true };

    private IEnumerator<Wait> PickOrReturn()
    {
        ResetPresetButtonsForPickedImage();
        var request = BeginRequest(isPicked: true);
        yield return StartRoutine(MakeFromPhoto(request));
        if (request.Photo is null) yield return StartRoutine(WaitAndEnableCharacterPicker());
    }

    private IEnumerator<Wait> MakeFromPhoto(PhotoRequest request)
    {
        spriteMasker.OnPhotoTakenEvent += OnPictureTaken;
        spriteMasker.Fit = LayIntoOutline;
        BeginNaming();
        foreach (var preset in presetMaskDataMap.Values) preset.PrepareMasks();
        try
        {
            yield return photoDesk.Take(request);
            if (request.Photo is { } photo) Make(new PixelSheet(photo));
        }
        finally { ResetAndDestroy(request); }
    }

    /// <summary>However the player leaves, nobody listens any more, and only what she is made of is left of the photo.</summary>
    private void ResetAndDestroy(PhotoRequest request)
    {
        request.Photo?.Destroy();
        spriteMasker.OnPhotoTakenEvent -= OnPictureTaken;
        spriteMasker.Fit = null;
        EndNaming();
        foreach (var preset in presetMaskDataMap.Values) preset.ForgetMasks();
    }

    /// <summary>The place has its buttons back a frame later.</summary>
    private IEnumerator<Wait> WaitAndEnableCharacterPicker()
    {
        yield return Wait.Frame;
        characterPickerButton.Alive()?.Click();
    }

    private void OnPictureTaken(Picture photo) => GenerateName();

    /// <summary>A size, what goes with it, and what it is chosen with.</summary>
    public sealed class MaskPresets
    {
        [Setup] public Preset preset { get; private set; }
        [Setup] public V3BMaskData maskData { get; private set; } = null!;
        [Setup] public Toggle? toggle { get; private set; }
    }
}
