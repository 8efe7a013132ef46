using System.Numerics;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.Diy.Editing;
using Game.Diy.Imaging;
using Game.WorldModel.Formats;
using Game.WorldModel.Made;

namespace Game.Diy.People;

/// <summary>
/// Shows somebody made from photos on the limbs of a paper doll. What has no photo stays paper. Her clips move the limbs, and players lay the photos on them:
/// neither spoils the other.
/// </summary>
public sealed class CreateCharacterFromImages : Component, ILaidOutByHand
{
    private const string Head = nameof(BodyPartLabels.Head);
    private const string CopyMark = "(Clone)";

    // What a doll's face says, and the photo that goes with it.
    private static readonly Dictionary<string, string> Faces = new()
    {
        ["asleep"] = nameof(BodyPartLabels.Blinking), ["smile"] = nameof(BodyPartLabels.Smile), ["laugh"] = nameof(BodyPartLabels.Laugh),
        ["eat_close"] = nameof(BodyPartLabels.EatMouthClose), ["eat_open"] = nameof(BodyPartLabels.EatMouthOpen),
        ["talk_o"] = nameof(BodyPartLabels.EatMouthOpen), ["surprised"] = nameof(BodyPartLabels.EatMouthOpen),
    };

    [Setup] private List<CharacterData> characterDataList = [];
    [Setup] private List<FlippedData> flipList = [];
    [Setup] private List<string> expressions = [];
    [Setup] private Vector2 editScale = Vector2.One; // while she gets her photos
    [Setup] private Vector2 defaultScale = Vector2.One;

    private readonly Dictionary<string, Part> characterDataMap = [];
    private List<DIYImageDataSerializer.ImageData> imageDataList = [];
    private PhotoPerson? person;
    private bool isAwake; // asleep it shows nothing, and so keeps no photos from being forgotten
    private Doll? doll;
    private string? word; // on the doll's face
    private string face = Head;

    public enum BodyPartLabels { Head, Top, ShoeRight, ShoeLeft, ArmRight, ArmLeft, LegRight, LegLeft, Pants, Blinking, EatMouthOpen, EatMouthClose, Laugh, Smile, singleImage }

    /// <summary>Whom it shows.</summary>
    public PhotoPerson Person => person ?? throw new InvalidOperationException($"{Path} shows nobody yet");

    public IReadOnlyList<CharacterData> CharacterDataList => characterDataList;

    public IReadOnlyList<string> AddedAnimations => Person.AddedAnimations;

    /// <summary>The face that she has when she makes none. Who is one picture has it there.</summary>
    public Sprite FaceSprite => (Parts.GetValueOrDefault(Head) ?? Parts.Values.First()).Sprite;

    /// <summary>She gets her photos while she is still asleep.</summary>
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
        (isAwake, doll) = (true, Get<Doll>());
        Follow(person);
    }

    protected override void OnLateFrame()
    {
        if (doll?.Shown("face") is var now && now == word) return;
        word = now;
        MakeFace(now is not null && Faces.TryGetValue(now, out var label) ? label : Head);
    }

    protected override void OnDestroyed()
    {
        person?.OnPartChangedEvent -= ShowPart;
        TextureMemoryManager.ReleaseAllAsync(this);
    }

    /// <summary>What a photo of this part is of.</summary>
    public static PhotoSubject SubjectOf(string label) => label == Head || Faces.ContainsValue(label) ? PhotoSubject.Face : PhotoSubject.Thing;

    /// <summary>Shows somebody, and from then on all that changes about her.</summary>
    public void Show(PhotoPerson somebody)
    {
        if (somebody == person) return;
        person?.OnPartChangedEvent -= ShowPart;
        person = somebody;
        if (isAwake) Follow(person);
    }

    public void OnStartEdit() => Object.LocalScale = new Vector3(editScale, 1);

    /// <summary>All photos are in their places.</summary>
    public void OnFinished()
    {
        Object.LocalScale = new Vector3(defaultScale, 1);
        TransformationPlugin.Instance?.Deselect();
    }

    /// <summary>Puts a photo in place of a part. It becomes as long as the paper there.</summary>
    /// <param name="shouldScale">It was taken of this part alone, so that the part's twin gets it as well, mirrored.</param>
    public void AddImageToBodyPart(string targetName, Picture sprite, bool shouldScale)
    {
        if (!Parts.ContainsKey(targetName))
        {
            sprite.Destroy();
            return;
        }
        Person.SetPhoto(targetName, sprite, expressions.Contains(targetName));
        if (shouldScale) ResetSize(targetName);
        if (!shouldScale || flipList.Find(pair => pair.partName == targetName) is not { } twins || !Parts.ContainsKey(twins.flippedName)) return;
        var mirrored = new PixelSheet(sprite);
        mirrored.Mirror();
        Person.SetPhoto(twins.flippedName, mirrored.ToPicture());
        ResetSize(twins.flippedName);
    }

    /// <summary>Whether a photo takes the place of the paper there.</summary>
    public bool IsSpriteSet(string bodyPart) => Parts.ContainsKey(bodyPart) && Person.GetPhoto(bodyPart) is not null;

    public SceneObject? GetBodyPart(string partName) => Parts.GetValueOrDefault(partName)?.Sprite.Object;

    /// <summary>The photo of a part, or the paper in its place. A face without a photo is the head's.</summary>
    public Picture? FetchCurrentImage(string bodyPart) =>
        Parts.TryGetValue(bodyPart, out var part) ? Person.GetPhoto(bodyPart) ?? (Faces.ContainsValue(bodyPart) ? Person.GetPhoto(Head) : null) ?? part.Paper : null;

    public void SelectObject(string targetName)
    {
        if (GetBodyPart(targetName) is { } part) TransformationPlugin.Instance?.SelectGameObject(part);
    }

    /// <summary>She makes one of her faces, until a clip or somebody else wants another.</summary>
    public void SetupCharacterForAnimationEditing(string bodyPart) => MakeFace(bodyPart);

    /// <summary>She has her usual face.</summary>
    public void SetUpCharacterForEditing() => MakeFace(Head);

    /// <summary>Remembers how all parts lie now.</summary>
    public void SaveScale()
    {
        imageDataList = [.. Parts.Select(entry => (entry.Key, Place: Person.GetPlace(entry.Key) ?? entry.Value.Rest)).Select(static part =>
            new DIYImageDataSerializer.ImageData { bp = part.Key, s = part.Place.scale, r = part.Place.rotation, p = part.Place.position })];
    }

    /// <summary>Writes what <see cref="SaveScale"/> has remembered.</summary>
    public void SerializeData()
    {
        if (Get<DIYImageDataSerializer>() is { } store) Person.SavePlaces(store, imageDataList);
    }

    /// <summary>Remembers and writes how all parts lie. Who isn't one of the people yet has no file for it.</summary>
    internal void KeepPlaces()
    {
        if (Person.Id == "") return;
        SaveScale();
        SerializeData();
    }

    /// <summary>Shows somebody as she was kept.</summary>
    public void DeserializeData(string characterID)
    {
        var id = characterID.IndexOf(CopyMark, StringComparison.Ordinal) is > 0 and var end ? characterID[..end] : characterID;
        Show(PhotoPerson.Read(Get<DIYObject>()?.Type ?? DiyObjectType.MultiCharacter, V3B.Preset.Medium, id, []));
    }

    /// <summary>Writes the photos that are new.</summary>
    public void SaveEditedImages(bool imagesEdited)
    {
        if (!imagesEdited || Get<DIYSerializer>() is not { } store) return;
        var files = Person.SavePhotos(store);
        Get<DIYObject>()?.UpdateFiles(files);
    }

    /// <summary>Writes a new portrait.</summary>
    public void UpdateDisplayImage() => SaveEditedImages(imagesEdited: true);

    private void Follow(PhotoPerson? somebody)
    {
        if (somebody is null) return;
        somebody.OnPartChangedEvent += ShowPart;
        foreach (var label in Parts.Keys) ShowPart(label);
    }

    private void ShowPart(string label)
    {
        if (!Parts.TryGetValue(label, out var part)) return;
        part.Lay(Person.GetPlace(label) ?? part.Rest);
        var last = part.Photo;
        part.Photo = Person.GetPhoto(label);
        if (part.Photo != last)
        {
            TextureMemoryManager.Add(part.Photo, this);
            if (last is not null) TextureMemoryManager.Remove(last, this);
        }
        part.Photo?.PixelsPerUnit = Fit(part.Photo, part.Paper);
        if (label == Head || Faces.ContainsValue(label)) ShowFace();
        else part.Show(part.Photo ?? part.Paper);
    }

    /// <summary>A photo is as long as the paper whose place it takes, however many pixels it has.</summary>
    private static float Fit(Picture photo, Picture? paper) =>
        paper is null ? photo.PixelsPerUnit : 100 * Math.Max(photo.Width, photo.Height) / Math.Max(paper.Size.X, paper.Size.Y);

    /// <summary>What was right for the last photo may hide a new one.</summary>
    private void ResetSize(string label)
    {
        if (Person.GetPlace(label) is { } place) Person.SetPlace(label, place with { scale = Parts[label].Rest.scale });
    }

    private void MakeFace(string label)
    {
        face = Parts.ContainsKey(label) ? label : Head;
        ShowFace();
    }

    /// <summary>The faces hang on the head and go along with it. One without a photo is the head's, and on a paper head it is drawn.</summary>
    private void ShowFace()
    {
        if (!Parts.TryGetValue(Head, out var head)) return;
        foreach (var (label, part) in Parts)
            if (Faces.ContainsValue(label)) part.Show(label == face ? part.Photo : null);
        var hasOwn = face != Head && Parts[face].Photo is not null;
        head.Show(hasOwn ? null : head.Photo ?? Parts[face].Paper);
    }

    /// <summary>A part of the body, and the picture that shows it.</summary>
    public sealed class CharacterData
    {
        [Setup] public string bodyPartName { get; private set; } = "";
        [Setup] public Sprite targetSpriteRenderer { get; private set; } = null!;
    }

    /// <summary>A part, and the one that looks like it in a mirror.</summary>
    public sealed class FlippedData
    {
        [Setup] public string partName { get; private set; } = "";
        [Setup] public string flippedName { get; private set; } = "";
    }

    /// <summary>A part on this doll: the paper that came with it, and the photo in its place.</summary>
    private sealed class Part(Sprite sprite)
    {
        public Sprite Sprite { get; } = sprite;

        public Picture? Paper { get; } = sprite.Picture;

        public Picture? Photo { get; set; }

        /// <summary>How it lies as long as nobody moves it.</summary>
        public TransformData Rest { get; } = TransformData.OnParent(sprite.Object);

        public void Lay(TransformData place)
        {
            var thing = Sprite.Object;
            (thing.LocalPosition, thing.LocalScale) = (place.position, place.scale);
            thing.LocalAngle = Rotation.AngleOf(place.rotation);
        }

        /// <summary>With its middle on its place. What isn't seen can't be touched.</summary>
        public void Show(Picture? picture)
        {
            (Sprite.Picture, Sprite.Pivot) = (picture, picture?.Size / 2);
            if (Sprite.Get<Box>() is { } box) (box.Size, box.Offset) = (picture is null ? default : Sprite.LocalBounds.Size, default);
        }
    }
}
