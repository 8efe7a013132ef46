using System.Numerics;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.Diy.Editing;
using Game.Diy.Imaging;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Formats;

namespace Game.Diy.People;

/// <summary>
/// Shows a character made from photos, each of which replaces the template's picture of a limb.
/// Animations move the limbs, while players move the photos on them, so neither overwrites the other.
/// </summary>
public sealed class CreateCharacterFromImages : Component, IArrangedByPlayer
{
    private const string Head = nameof(BodyPartLabels.Head);
    private const string CloneSuffix = "(Clone)";

    // The photos that belong to the doll's facial expressions.
    private static readonly Dictionary<string, string> ExpressionPhotos = new()
    {
        ["asleep"] = nameof(BodyPartLabels.Blinking), ["smile"] = nameof(BodyPartLabels.Smile), ["laugh"] = nameof(BodyPartLabels.Laugh),
        ["eat_close"] = nameof(BodyPartLabels.EatMouthClose), ["eat_open"] = nameof(BodyPartLabels.EatMouthOpen),
        ["talk_o"] = nameof(BodyPartLabels.EatMouthOpen), ["surprised"] = nameof(BodyPartLabels.EatMouthOpen),
    };

    [Setup] private List<CharacterData> characterDataList = [];
    [Setup] private List<FlippedData> flipList = [];
    [Setup] private List<string> expressions = [];
    [Setup] private Vector2 editScale = Vector2.One; // while photos are added
    [Setup] private Vector2 defaultScale = Vector2.One;

    private readonly Dictionary<string, Part> characterDataMap = [];
    private List<DIYImageDataSerializer.ImageData> imageDataList = [];
    private PhotoCharacter? photoCharacter;
    private bool isInitialized; // inactive copies show no photos, so that these can be released
    private Doll? doll;
    private string? currentExpression; // the doll's current facial expression
    private string shownExpression = Head;

    public enum BodyPartLabels
    {
        Head, Top, ShoeRight, ShoeLeft, ArmRight, ArmLeft, LegRight, LegLeft, Pants,
        Blinking, EatMouthOpen, EatMouthClose, Laugh, Smile, singleImage
    }

    /// <summary>The data of the character that is shown.</summary>
    public PhotoCharacter PhotoCharacter =>
        photoCharacter ?? throw new InvalidOperationException($"{Path} has no character yet; call Show first");

    public IReadOnlyList<CharacterData> CharacterDataList => characterDataList;

    public IReadOnlyList<string> AddedAnimations => PhotoCharacter.AddedAnimations;

    /// <summary>The sprite of the normal face, or of the only part if the character consists of one picture.</summary>
    public Sprite FaceSprite => (Parts.GetValueOrDefault(Head) ?? Parts.Values.First()).Sprite;

    /// <summary>All parts by name. Created on first use, since photos may be added before the character is activated.</summary>
    private Dictionary<string, Part> Parts
    {
        get
        {
            if (characterDataMap.Count == 0)
                foreach (var data in characterDataList) characterDataMap.Add(data.bodyPartName, new Part(data.targetSpriteRenderer));
            return characterDataMap;
        }
    }

    protected override void OnCreated()
    {
        isInitialized = true;
        doll = Get<Doll>();
        Subscribe(photoCharacter);
    }

    protected override void OnLateFrame()
    {
        var expression = doll?.GetShownGarment("face");
        if (expression == currentExpression) return;
        currentExpression = expression;
        SetExpression(expression is not null && ExpressionPhotos.TryGetValue(expression, out var label) ? label : Head);
    }

    protected override void OnDestroyed()
    {
        photoCharacter?.OnPartChangedEvent -= ShowPart;
        TextureMemoryManager.ReleaseAllAsync(this);
    }

    /// <summary>Returns the subject of photos for a part.</summary>
    public static PhotoSubject GetSubject(string label) =>
        label == Head || ExpressionPhotos.ContainsValue(label) ? PhotoSubject.Face : PhotoSubject.Item;

    /// <summary>Shows the photos of a character, and follows their changes.</summary>
    public void Show(PhotoCharacter character)
    {
        if (character == photoCharacter) return;
        photoCharacter?.OnPartChangedEvent -= ShowPart;
        photoCharacter = character;
        if (isInitialized) Subscribe(photoCharacter);
    }

    public void OnStartEdit() => Object.LocalScale = new Vector3(editScale, 1);

    /// <summary>Restores the usual scale after photos were added.</summary>
    public void OnFinished()
    {
        Object.LocalScale = new Vector3(defaultScale, 1);
        TransformationPlugin.Instance?.Deselect();
    }

    /// <summary>Replaces the picture of a part by a photo, which is displayed at the same length.</summary>
    /// <param name="shouldScale">Whether the photo was taken of this part alone. The opposite part then gets a mirrored copy.</param>
    public void AddImageToBodyPart(string targetName, Picture sprite, bool shouldScale)
    {
        if (!Parts.ContainsKey(targetName))
        {
            sprite.Destroy();
            return;
        }
        PhotoCharacter.SetPhoto(targetName, sprite, expressions.Contains(targetName));
        if (!shouldScale) return;
        ResetSize(targetName);
        if (flipList.Find(pair => pair.partName == targetName) is not { } pair || !Parts.ContainsKey(pair.flippedName)) return;
        var mirrored = new PixelBuffer(sprite);
        mirrored.Mirror();
        PhotoCharacter.SetPhoto(pair.flippedName, mirrored.ToPicture());
        ResetSize(pair.flippedName);
    }

    /// <summary>Whether a part shows a photo.</summary>
    public bool IsSpriteSet(string bodyPart) => Parts.ContainsKey(bodyPart) && PhotoCharacter.GetPhoto(bodyPart) is not null;

    public SceneObject? GetBodyPart(string partName) => Parts.GetValueOrDefault(partName)?.Sprite.Object;

    /// <summary>Returns the photo of a part, or the template's picture. Faces without a photo use that of the head.</summary>
    public Picture? FetchCurrentImage(string bodyPart) =>
        Parts.TryGetValue(bodyPart, out var part)
            ? PhotoCharacter.GetPhoto(bodyPart)
                ?? (ExpressionPhotos.ContainsValue(bodyPart) ? PhotoCharacter.GetPhoto(Head) : null)
                ?? part.TemplatePicture
            : null;

    public void SelectObject(string targetName)
    {
        if (GetBodyPart(targetName) is { } part) TransformationPlugin.Instance?.SelectGameObject(part);
    }

    /// <summary>Shows a facial expression, until an animation or another call changes it.</summary>
    public void SetupCharacterForAnimationEditing(string bodyPart) => SetExpression(bodyPart);

    /// <summary>Shows the normal face.</summary>
    public void SetUpCharacterForEditing() => SetExpression(Head);

    /// <summary>Remembers how all parts are placed now.</summary>
    public void SaveScale()
    {
        imageDataList =
            [.. Parts.Select(entry => Describe(entry.Key, PhotoCharacter.GetPlacement(entry.Key) ?? entry.Value.OriginalPlacement))];

        static DIYImageDataSerializer.ImageData Describe(string label, TransformData placement) =>
            new() { bp = label, s = placement.scale, r = placement.rotation, p = placement.position };
    }

    /// <summary>Saves what <see cref="SaveScale"/> has remembered.</summary>
    public void SerializeData()
    {
        if (Get<DIYImageDataSerializer>() is { } store) PhotoCharacter.SavePlacements(store, imageDataList);
    }

    /// <summary>Remembers and saves how all parts are placed. Does nothing for a character that isn't saved yet.</summary>
    internal void SavePlacements()
    {
        if (PhotoCharacter.Id == "") return;
        SaveScale();
        SerializeData();
    }

    /// <summary>Shows a saved character.</summary>
    public void DeserializeData(string characterID)
    {
        var id = characterID.IndexOf(CloneSuffix, StringComparison.Ordinal) is > 0 and var end ? characterID[..end] : characterID;
        Show(PhotoCharacter.Read(Get<DIYObject>()?.Type ?? DiyObjectType.MultiCharacter, V3B.Preset.Medium, id, []));
    }

    /// <summary>Saves all new photos.</summary>
    public void SaveEditedImages(bool imagesEdited)
    {
        if (!imagesEdited || Get<DIYSerializer>() is not { } store) return;
        var files = PhotoCharacter.SavePhotos(store);
        Get<DIYObject>()?.UpdateFiles(files);
    }

    /// <summary>Saves a new portrait.</summary>
    public void UpdateDisplayImage() => SaveEditedImages(imagesEdited: true);

    private void Subscribe(PhotoCharacter? character)
    {
        if (character is null) return;
        character.OnPartChangedEvent += ShowPart;
        foreach (var label in Parts.Keys) ShowPart(label);
    }

    private void ShowPart(string label)
    {
        if (!Parts.TryGetValue(label, out var part)) return;
        part.ApplyPlacement(PhotoCharacter.GetPlacement(label) ?? part.OriginalPlacement);
        var previous = part.Photo;
        part.Photo = PhotoCharacter.GetPhoto(label);
        if (part.Photo != previous)
        {
            TextureMemoryManager.Add(part.Photo, this);
            if (previous is not null) TextureMemoryManager.Remove(previous, this);
        }
        part.Photo?.PixelsPerUnit = GetPixelsPerUnit(part.Photo, part.TemplatePicture);
        if (label == Head || ExpressionPhotos.ContainsValue(label)) UpdateFace();
        else part.Show(part.Photo ?? part.TemplatePicture);
    }

    /// <summary>Returns the pixels per unit at which a photo is as long as the picture that it replaces, whatever its resolution.</summary>
    private static float GetPixelsPerUnit(Picture photo, Picture? templatePicture) =>
        templatePicture is null
            ? photo.PixelsPerUnit
            : 100 * Math.Max(photo.Width, photo.Height) / Math.Max(templatePicture.Size.X, templatePicture.Size.Y);

    /// <summary>Resets the scale of a part: the one chosen for the last photo may make the new one invisible.</summary>
    private void ResetSize(string label)
    {
        if (PhotoCharacter.GetPlacement(label) is { } placement)
            PhotoCharacter.SetPlacement(label, placement with { scale = Parts[label].OriginalPlacement.scale });
    }

    private void SetExpression(string label)
    {
        shownExpression = Parts.ContainsKey(label) ? label : Head;
        UpdateFace();
    }

    /// <summary>Shows the current facial expression: its own photo, or else the head's photo, or the template's picture.</summary>
    private void UpdateFace()
    {
        if (!Parts.TryGetValue(Head, out var head)) return;
        foreach (var (label, part) in Parts)
            if (ExpressionPhotos.ContainsValue(label)) part.Show(label == shownExpression ? part.Photo : null);
        var hasOwnPhoto = shownExpression != Head && Parts[shownExpression].Photo is not null;
        head.Show(hasOwnPhoto ? null : head.Photo ?? Parts[shownExpression].TemplatePicture);
    }

    /// <summary>A part of the body, and the sprite that shows it.</summary>
    public sealed class CharacterData
    {
        [Setup] public string bodyPartName { get; private set; } = "";
        [Setup] public Sprite targetSpriteRenderer { get; private set; } = null!;
    }

    /// <summary>A part of the body and its mirrored counterpart.</summary>
    public sealed class FlippedData
    {
        [Setup] public string partName { get; private set; } = "";
        [Setup] public string flippedName { get; private set; } = "";
    }

    /// <summary>A part with the template's picture and the photo that replaces it.</summary>
    private sealed class Part(Sprite sprite)
    {
        public Sprite Sprite { get; } = sprite;

        public Picture? TemplatePicture { get; } = sprite.Picture;

        public Picture? Photo { get; set; }

        public TransformData OriginalPlacement { get; } = TransformData.OnParent(sprite.Object);

        public void ApplyPlacement(TransformData placement)
        {
            Sprite.Object.LocalPosition = placement.position;
            Sprite.Object.LocalScale = placement.scale;
            Sprite.Object.LocalAngle = Rotation.GetAngle(placement.rotation);
        }

        /// <summary>Shows a picture, centred on the part's position. Invisible parts can't be touched.</summary>
        public void Show(Picture? picture)
        {
            Sprite.Picture = picture;
            Sprite.Pivot = picture?.Size / 2;
            if (Sprite.Get<Box>() is { } box)
            {
                box.Size = picture is null ? default : Sprite.LocalBounds.Size;
                box.Offset = default;
            }
        }
    }
}
