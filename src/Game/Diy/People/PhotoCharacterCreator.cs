using System.Numerics;
using Engine;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App.Screens;
using Game.Characters;
using Game.Diy.AugmentedReality;
using Game.Gallery;
using Game.Places;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Diy.People;

/// <summary>Makes characters of one kind from photos. Registers all that were made earlier, and creates copies of them.</summary>
public abstract class PhotoCharacterCreator : Component, IDiyObjectCreator, IDIYObjectEditor
{
    private const int MaxRandomNumber = 10000;
    private const float MaxSpawnDistance = 2; // largest distance from the middle of the view

    [Setup] private CharacterSpawner? characterSpawner;
    [Setup] private DiyDefaultNames diyDefaultNames = null!;
    [Setup] private EnterNamePanel? enterNamePanel;
    [Setup] private Label? nameText;
    [Setup] private Button? editNameButton;

    private string name = "";

    public DiyObjectType DiyObjectType => diySerializer.imageType;

    /// <summary>Whether characters without photos exist. They are recognised by their portraits.</summary>
    protected virtual bool CanHaveNoPhotos => false;

    protected DIYSerializer diySerializer { get; private set; } = null!;

    /// <summary>The name for the next character.</summary>
    protected string enteredName
    {
        get => name;
        set
        {
            name = value;
            if (value != "") nameText?.Text = value;
        }
    }

    /// <summary>Registers all saved characters before the place is built, since some of them may be in it.</summary>
    protected override void OnCreated()
    {
        diySerializer = Get<DIYSerializer>()!;
        DiyCreatorList.Add(this);
        DIYEditorList.Add(this);
        SaveDownloadedObjects.OnObjectSavedEvent += OnCharacterDownloaded;
        RegisterAll(diySerializer.GetAllFiles() ?? []);
    }

    protected override void OnDestroyed()
    {
        DiyCreatorList.Remove(this);
        DIYEditorList.Remove(this);
        SaveDownloadedObjects.OnObjectSavedEvent -= OnCharacterDownloaded;
    }

    /// <summary>Creates an inactive copy of a character.</summary>
    public SceneObject? Create(IReadOnlyList<string>? fileNames, string objectName)
    {
        if (PhotoCharacter.Find(DiyObjectType, objectName) is not { } character) return null;
        var body = CreateBody(character);
        body.Get<DIYObject>()!.RegisterClone();
        return body;
    }

    void IDiyObjectCreator.OnDeleted(string objectName) => PhotoCharacter.Release(DiyObjectType, objectName);

    /// <summary>Returns false: the parts of a character are rotated and scaled one by one.</summary>
    public bool GetSavedObjectData(string objectName, out float rotation, out Vector3 scale)
    {
        rotation = 0;
        scale = Vector3.One;
        return false;
    }

    public void SaveEditedObjectData(string objectName, float rotation, Vector3 scale) { }

    public bool GetSavedDisplayName(string objectName, out string displayName) =>
        diySerializer.GetObjectDisplayName(objectName, out displayName);

    public void SaveDisplayName(string objectName, string displayName) => diySerializer.SetObjectDisplayName(objectName, displayName);

    /// <summary>Lets the player enter a name while a character is being made.</summary>
    public void BeginNaming() => editNameButton?.OnClick += EditName;

    public void EndNaming()
    {
        editNameButton.Alive()?.OnClick -= EditName;
        enteredName = "";
    }

    /// <summary>Suggests a name, unless the player has entered one.</summary>
    public void GenerateName()
    {
        if (string.IsNullOrWhiteSpace(enteredName)) enteredName = diyDefaultNames.GetDefaultNameFor(DiyObjectType);
    }

    /// <summary>
    /// Asks for another name. Names of other characters are refused;
    /// the current one isn't, since the character may already be registered with it.
    /// </summary>
    [Operation]
    public void EditName()
    {
        var takenNames = DIYObjectLibrary.Instance!.GetTakenNamesFor(DiyObjectType).Where(other => other != enteredName);
        enterNamePanel?.Show(OnNameEntered, takenNames.Concat(characterSpawner?.CharacterIdToPrefabMap.Keys ?? []), enteredName);
    }

    public virtual void OnNameEntered(string entered) => enteredName = entered;

    /// <summary>Saves and registers a character. A new one gets its id and name.</summary>
    public void Save(PhotoCharacter character)
    {
        if (string.IsNullOrWhiteSpace(enteredName)) enteredName = $"{GameRandom.Shared.Next(MaxRandomNumber)}";
        if (character.Id == "") character.SetId(DIYObjectLibrary.Instance!.MakeName(enteredName));
        DataFile.WriteTogether(() =>
        {
            character.SavePhotos(diySerializer);
            diySerializer.SetObjectDisplayName(character.Id, enteredName);
        });
        Register(character);
    }

    /// <summary>Deletes a character that the player doesn't want, and its button on the page of characters.</summary>
    public void Discard(PhotoCharacter character)
    {
        if (character.Id != "") DiyCreatorList.Create(DiyObjectType, character.Id)?.Get<DIYObject>()!.Delete();
    }

    /// <summary>Lets a new character fall into the room, near the middle of the view.</summary>
    public SceneObject SpawnInPlace(PhotoCharacter character)
    {
        var body = CreateBody(character);
        body.Active = true;
        var randomOffset = new Vector2((GameRandom.Shared.NextSingle() * 2 - 1) * MaxSpawnDistance, 0);
        FreePlaceFinder.PlaceInView(body, new Vector3((Camera.Main?.Object.Position.Flat() ?? default) + randomOffset, 0));
        body.Get<DIYObject>()!.RegisterClone();
        CharacterLocations.MoveHere(body.Name);
        body.Get<Draggable>()?.Spawned();
        body.Get<Draggable>()?.Fall();
        if (character.GetDisplayImage() is { } portrait) CreateTrackingImages.AddImageData(portrait, body);
        enteredName = "";
        return body;
    }

    /// <summary>Creates an inactive body that shows a character.</summary>
    public SceneObject CreateBody(PhotoCharacter character)
    {
        var body = FindTemplate(character.Preset)!.Object.Copy();
        body.Name = character.Id;
        body.Get<CreateCharacterFromImages>()!.Show(character);
        body.Get<Character>()!.SetName(character.Id);
        var diyObject = body.Get<DIYObject>()!;
        diyObject.Initialize(character.Id, DiyObjectType, character.Files);
        diySerializer.GetObjectDisplayName(character.Id, out var displayName);
        diyObject.DisplayName = displayName;
        return body;
    }

    /// <summary>Returns the template for a body size.</summary>
    protected abstract CreateCharacterFromImages? FindTemplate(V3B.Preset preset);

    /// <summary>Makes a character available everywhere.</summary>
    protected void Register(PhotoCharacter character)
    {
        DIYObjectLibrary.Instance!.AddPlayerMadeObject(DiyObjectType, character.Id, character.Files);
        diySerializer.GetObjectDisplayName(character.Id, out var displayName);
        if ((character.GetDisplayImage() ?? FindTemplate(character.Preset)!.FaceSprite.Picture) is { } portrait)
            characterSpawner?.OnCharacterCreated(DiyObjectType, portrait, character.Id, displayName);
    }

    private void OnCharacterDownloaded(DiyObjectType type, List<string> files, string objectName)
    {
        if (type == DiyObjectType) RegisterAll(files);
    }

    private void RegisterAll(IEnumerable<string> files)
    {
        foreach (var pictures in files
            .Order(StringComparer.Ordinal).GroupBy(ParseFileName).OrderBy(DIYSerializer.GetCreationTime, StringComparer.Ordinal))
        {
            if (pictures.Key is not var (preset, id))
            {
                var names = string.Join(", ", pictures.Select(System.IO.Path.GetFileName));
                Log.Warning($"{Path}: Pictures whose names belong to no character are ignored: {names}");
            }
            else if (CanHaveNoPhotos || !pictures.All(IsPortrait)) Register(PhotoCharacter.Read(DiyObjectType, preset, id, pictures));
        }
    }

    private static string[] SplitFileName(string file) => System.IO.Path.GetFileName(file).Split('_');

    private static bool IsPortrait(string file) => SplitFileName(file)[^2] == DIYSerializer.DISPLAY_IMAGE_SUFFIX;

    /// <summary>
    /// Reads the owner of a picture from the file name:
    /// kind, body size (not for all kinds), id, part and time. Null if the name is malformed.
    /// </summary>
    private (V3B.Preset Preset, string Id)? ParseFileName(string file) => (DiyObjectType, SplitFileName(file)) switch
    {
        (DiyObjectType.MultiCharacterMask3, [_, var size, var id, _, _]) =>
            int.TryParse(size, out var number) && FindTemplate((V3B.Preset)number) is not null ? ((V3B.Preset)number, id) : null,
        (not DiyObjectType.MultiCharacterMask3, [_, var id, _, _]) => (V3B.Preset.Medium, id),
        (DiyObjectType.SingleCharacterMask, [_, var id, _]) => (V3B.Preset.Medium, id),
        _ => null,
    };
}
