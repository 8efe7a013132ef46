using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.Diy.AugmentedReality;
using Game.Diy.Imaging;
using Game.Picker;

namespace Game.Diy.People;

/// <summary>Makes a character from one photo of the whole body, which is cut into the parts of a paper doll.</summary>
public sealed class V3B : PhotoCharacterCreator
{
    internal const string Title = "Person";

    [Setup] private List<MaskPresets> maskData = []; // for the camera
    [Setup] private List<MaskPresets> pickedImageMaskData = []; // for pictures from the album
    [Setup] private Image? guideline;
    [Setup] private Image? pickedImageGuideline;
    [Setup] private PlacementIndicator? placementIndicator; // shows the outline over the camera's picture
    [Setup] private PhotoTaker photoTaker = null!;
    [Setup] private V3BMasker spriteMasker = null!;
    [Setup] private Button? characterPickerButton; // opens the page of characters

    private readonly Dictionary<Preset, V3BMaskData> presetMaskDataMap = [];
    private Preset outline; // of the last photo

    /// <summary>Raised when a new character has appeared in the room.</summary>
    public static event Action<SceneObject>? OnCharacterSpawnedEvent;

    /// <summary>The size of a body. Upright ones have their arms down, toys are stout; the numbers are part of file names.</summary>
    public enum Preset { Small = 0, Medium = 1, Big = 2, Toy = 3, MediumUpright = 4, BigUpright = 5 }

    /// <summary>The outline that is shown over the picture.</summary>
    public Preset CurrentPreset { get; private set; } = Preset.Medium;

    private V3BMaskData currentMaskData => presetMaskDataMap[CurrentPreset];

    protected override void OnCreated()
    {
        Register(maskData, SwitchPreset);
        Register(pickedImageMaskData, SwitchPresetPickedImage);
        PlacementIndicator.OnCharacterOverlayChanged += ChangePreset;
        ObjectPicker.OnAddDiyCharacterEvent += StartCapture;
        ObjectPicker.OnAddDiyPickedImageCharacterEvent += PickImageFromCharacterPicker;
        base.OnCreated();

        void Register(List<MaskPresets> presets, Action<Preset> onChosen)
        {
            foreach (var data in presets)
            {
                presetMaskDataMap[data.preset] = data.maskData;
                data.toggle?.Changed += isOn => { if (isOn) onChosen(data.preset); };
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

    /// <summary>Selects the outline for the next photo.</summary>
    [Operation]
    public void SelectOutline(Preset preset) => CurrentPreset = preset;

    /// <summary>Opens the camera with the outline of a person.</summary>
    [Operation]
    public void StartCapture()
    {
        placementIndicator?.SetCharacterPlacementOverlay((int)CurrentPreset);
        StartRoutine(MakeFromPhoto(CreateRequest(isPicked: false)));
    }

    /// <summary>Lets the player choose a picture from the album, and move it behind the outline.</summary>
    [Operation]
    public void OnPickImage()
    {
        ResetPresetButtonsForPickedImage();
        StartRoutine(MakeFromPhoto(CreateRequest(isPicked: true)));
    }

    /// <summary>Like <see cref="OnPickImage"/>, but returns to the page of characters if the player chooses no picture.</summary>
    [Operation]
    public void PickImageFromCharacterPicker() => StartRoutine(PickOrReturn());

    /// <summary>Selects an outline by its number. Unknown numbers are ignored.</summary>
    public void ChangePreset(int preset)
    {
        if (maskData.Find(data => (int)data.preset == preset) is { } known) SwitchPreset(known.preset);
    }

    /// <summary>Shows an outline over the camera's picture.</summary>
    public void SwitchPreset(Preset preset)
    {
        CurrentPreset = preset;
        guideline?.Picture = currentMaskData.FullMaskDotted;
        ResetPresetButtonsForPickedImage(); // if the camera can't be used, the player continues with the album
    }

    /// <summary>Shows an outline over a picture from the album.</summary>
    public void SwitchPresetPickedImage(Preset preset)
    {
        CurrentPreset = preset;
        pickedImageGuideline?.Picture = currentMaskData.FullMask;
    }

    /// <summary>Selects the current outline for pictures from the album, too.</summary>
    public void ResetPresetButtonsForPickedImage()
    {
        pickedImageMaskData.Find(data => data.preset == CurrentPreset)?.toggle?.IsOn = true;
        SwitchPresetPickedImage(CurrentPreset);
    }

    /// <summary>Makes a character from a photo whose background was removed. Either all parts are saved or none.</summary>
    public void Build(Picture fullTexture)
    {
        var photo = new PixelBuffer(fullTexture);
        FitIntoOutline(photo);
        Make(photo);
    }

    protected override CreateCharacterFromImages? FindTemplate(Preset preset) =>
        presetMaskDataMap.GetValueOrDefault(preset)?.CharacterCreator;

    /// <summary>Moves the person into the best outline, and removes what the character won't show.</summary>
    private void FitIntoOutline(PixelBuffer photo) => outline = new OutlineSelector(presetMaskDataMap).FitIntoOutline(photo, CurrentPreset);

    private void Make(PixelBuffer photo)
    {
        var character = PhotoCharacter.CreateNew(DiyObjectType, outline);
        var data = presetMaskDataMap[outline];
        data.PrepareMasks();
        var parts = data.BodyPartsToMasksData.AsParallel().AsOrdered()
            .Select(part => (part.part, Photo: data.Cut(photo, part.mask).ToPicture())).ToList();
        foreach (var (part, cut) in parts) character.SetPhoto(part, cut);
        ImageProcessor.AutoCrop(photo);
        character.SetDisplayImage(photo);
        // Keeps the photos in memory until the room shows them.
        foreach (var newPhoto in character.NewPhotos) TextureMemoryManager.Add(newPhoto, this);
        Save(character);
        OnCharacterSpawnedEvent.Raise(SpawnInPlace(character));
        TextureMemoryManager.ReleaseAllAsync(this);
    }

    private PhotoRequest CreateRequest(bool isPicked) =>
        new(spriteMasker) { IsFromAlbum = isPicked, Title = Title, Subject = PhotoSubject.Person, IsNamed = true };

    private IEnumerator<Wait> PickOrReturn()
    {
        ResetPresetButtonsForPickedImage();
        var request = CreateRequest(isPicked: true);
        yield return StartRoutine(MakeFromPhoto(request));
        if (request.Photo is null) yield return StartRoutine(WaitAndEnableCharacterPicker());
    }

    private IEnumerator<Wait> MakeFromPhoto(PhotoRequest request)
    {
        spriteMasker.OnPhotoTakenEvent += OnPictureTaken;
        spriteMasker.FitIntoOutline = FitIntoOutline;
        BeginNaming();
        foreach (var preset in presetMaskDataMap.Values) preset.PrepareMasks();
        try
        {
            yield return photoTaker.Take(request);
            if (request.Photo is { } photo) Make(new PixelBuffer(photo));
        }
        finally { ResetAndDestroy(request); }
    }

    /// <summary>Removes the event handlers and destroys the photo, however the player has left.</summary>
    private void ResetAndDestroy(PhotoRequest request)
    {
        request.Photo?.Destroy();
        spriteMasker.OnPhotoTakenEvent -= OnPictureTaken;
        spriteMasker.FitIntoOutline = null;
        EndNaming();
        foreach (var preset in presetMaskDataMap.Values) preset.ReleaseMasks();
    }

    /// <summary>Opens the page of characters one frame later, when the buttons of the place are visible again.</summary>
    private IEnumerator<Wait> WaitAndEnableCharacterPicker()
    {
        yield return Wait.Frame;
        characterPickerButton.Alive()?.Click();
    }

    private void OnPictureTaken(Picture photo) => GenerateName();

    /// <summary>The size of a body, its masks, and the toggle that selects it.</summary>
    public sealed class MaskPresets
    {
        [Setup] public Preset preset { get; private set; }
        [Setup] public V3BMaskData maskData { get; private set; } = null!;
        [Setup] public Toggle? toggle { get; private set; }
    }
}
