using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.WorldModel.Made;

namespace Game.Diy.People;

/// <summary>Makes somebody out of one photo of her whole body: it is cut into the parts of a paper doll.</summary>
public sealed class V3B : PhotoPeopleMaker
{
    /// <summary>Of the photo and all masks.</summary>
    private const int FrameSize = 480;
    private const int NumbersForNameless = 10000;

    [Setup] private List<MaskPresets> maskData = [];

    private readonly Dictionary<Preset, V3BMaskData> presetMaskDataMap = [];
    private Picture? fullTexture;

    public static event Action<SceneObject>? OnCharacterSpawnedEvent;

    /// <summary>How tall somebody is. The number stands in the names of her pictures.</summary>
    public enum Preset { Small = 0, Medium = 1, Big = 2 }

    public Preset CurrentPreset { get; private set; }

    private V3BMaskData currentMaskData => presetMaskDataMap[CurrentPreset];

    protected override void OnCreated()
    {
        foreach (var data in maskData) presetMaskDataMap[data.preset] = data.maskData;
        base.OnCreated();
    }

    public void SwitchPreset(Preset preset) => CurrentPreset = preset;

    /// <summary>The photo is cut out of its backdrop.</summary>
    public void OnConfirm(Picture texture) => fullTexture = texture;

    /// <summary>The child likes it: somebody comes of it, and falls into the room.</summary>
    public void OnAccept()
    {
        if (fullTexture is null) return;
        var photo = new PixelSheet(fullTexture);
        fullTexture.Destroy();
        fullTexture = null;
        var person = Cut(photo);
        OnFinished(person);
    }

    /// <summary>Somebody with a photo for each part of her body. Kept are all of them, or none.</summary>
    private PhotoPerson Cut(PixelSheet photo)
    {
        FitIntoFrame(photo);
        var person = PhotoPerson.Begin(DiyObjectType, CurrentPreset);
        foreach (var part in currentMaskData.BodyPartsToMasksData) person.SetPhoto(part.part, currentMaskData.Cut(photo, part.mask).ToPicture());
        person.SetDisplayImage(currentMaskData.Cut(photo, currentMaskData.FullMask));
        return person;
    }

    private void OnFinished(PhotoPerson person)
    {
        if (string.IsNullOrWhiteSpace(enteredName)) enteredName = $"{Chance.Dice.Next(NumbersForNameless)}";
        Keep(person);
        var made = Make(person);
        PutIntoRoom(made, Camera.Main!.Object.Position.Flat());
        OnCharacterSpawnedEvent.Raise(made);
    }

    /// <summary>In the middle of a clear square.</summary>
    private static void FitIntoFrame(PixelSheet photo)
    {
        var side = Math.Max(photo.Width, photo.Height);
        ImageProcessor.AddPadding(photo, side, side);
        if (side != FrameSize) TextureScale.BilinearNonAlloc(photo, FrameSize, FrameSize);
    }

    protected override CreateCharacterFromImages? FindTemplate(Preset preset) => presetMaskDataMap.GetValueOrDefault(preset)?.CharacterCreator;

    /// <summary>A size, and what goes with it.</summary>
    public sealed class MaskPresets
    {
        [Setup] public Preset preset { get; private set; }
        [Setup] public V3BMaskData maskData { get; private set; } = null!;
    }
}
