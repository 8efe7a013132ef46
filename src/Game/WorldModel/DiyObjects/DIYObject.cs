using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Storing;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;

namespace Game.WorldModel.DiyObjects;

/// <summary>Marks an object that a player made, or a ready-made one of the same kinds, and stores its names, kind and files.</summary>
public class DIYObject : Component, IContentChecked
{
    [Setup] private string objectName = "";
    [Setup] private string displayName = "";
    [Setup] private DiyObjectType type;
    [Setup] private bool isInGame;

    private List<string> fileNames = [];
    private ObjectCategory? objectCategory;
    private Shadow2D? shadow;

    public static event Action<DIYObject>? OnDiyObjectEnabledEvent;
    public static event Action<DIYObject>? OnDiyObjectDisabledEvent;
    public static event Action<DIYObject>? OnDiyObjectDestroyedEvent;
    public static event Action<DIYObject>? onDiyObjectDeletedStaticEvent;

    public event Action<DIYObject>? onDiyObjectDeletedEvent;

    /// <summary>
    /// The name in <see cref="DIYObjectLibrary"/>: what the player typed, "#" and the maker's id. Ready-made objects have a plain name.
    /// </summary>
    public new string Name => objectName;

    public string DisplayName { get => displayName; set => displayName = value; }

    public DiyObjectType Type => type;

    /// <summary>Paths of the object's pictures and data, relative to the data folder.</summary>
    public IReadOnlyList<string> FileNames => fileNames;

    public Picture? CustomDisplayTexture { get; private set; }

    /// <summary>The scale at which the object is as large as others of its kind. It depends on the number of pixels of its photo.</summary>
    public float DefaultScale { get; set; } = 1;

    /// <summary>Whether the object belongs to the game's own content, and is saved like an object that no player made.</summary>
    public bool IsInGame { get => isInGame; set => isInGame = value; }

    /// <summary>Whether one of the two objects could be a copy of the other.</summary>
    public bool IsLike(DIYObject other) => (Type, Name, Get<Base>()?.GetName()) == (other.Type, other.Name, other.Get<Base>()?.GetName());

    public ObjectPickerRoom Room => objectCategory?.Room ?? ObjectPickerRoom.DIY;

    public ObjectType RoomType => objectCategory?.RoomType ?? ObjectType.Object;

    internal List<string> FileList => fileNames;

    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        if (!isInGame && objectName != "")
        {
            yield return $"{Path} has an objectName, and so needs \"isInGame\": true: "
                + "otherwise, saved rooms can't create it again";
        }
    }

    protected override void OnCreated()
    {
        // Copies of an object must not share its id.
        Get<Serialized>()?.ForceCreateID();
        objectCategory = Get<ObjectCategory>();
        shadow = Get<Shadow2D>();
        if (type == DiyObjectType.PresetCharacter || DIYObjectLibrary.Instance?.IsPremadeObject(objectName) == true) RegisterClone();
    }

    protected override void OnStarted()
    {
        // Ready-made objects have a drawn shadow, and a character's first picture is only one part of the body.
        if (!isInGame && !DiyObjectTypeHelper.IsCharacter(type) && Object.FindBelow<Sprite>() is { } picture)
            shadow?.ChangeSprite(picture.Picture);
    }

    protected override void OnEnabled() => OnDiyObjectEnabledEvent.Raise(this);

    protected override void OnDisabled() => OnDiyObjectDisabledEvent.Raise(this);

    protected override void OnDestroyed()
    {
        DIYObjectLibrary.Instance?.RemoveClone(type, Object, objectName);
        TextureMemoryManager.ReleaseAllAsync(Object, true);
        OnDiyObjectDestroyedEvent.Raise(this);
    }

    public void Initialize(string name, DiyObjectType objectType, IEnumerable<string> files)
    {
        objectName = name;
        type = objectType;
        foreach (var file in files)
            if (!fileNames.Contains(file)) fileNames.Add(file);
    }

    public void Initialize(string name, DiyObjectType objectType, string fileName) => Initialize(name, objectType, [fileName]);

    /// <summary>Replaces the list of files after new pictures were made.</summary>
    public void UpdateFiles(IEnumerable<string> files)
    {
        fileNames = [.. files];
        DIYObjectLibrary.Instance?.AddGameObjectData(type, Object, objectName, isPreMade: false);
    }

    public void SetType(DiyObjectType diyObjectType) => type = diyObjectType;

    public void SetName(string name) => objectName = name;

    public void SetDisplayImage(Picture texture)
    {
        CustomDisplayTexture = texture;
        TextureMemoryManager.Add(texture, Object);
    }

    /// <summary>Registers this copy with the library.</summary>
    public void RegisterClone()
    {
        if (string.IsNullOrWhiteSpace(objectName) || DIYObjectLibrary.Instance is not { } library) return;
        if (!library.HasGameObject(type, objectName) && !library.IsPremadeObject(objectName)) return;
        library.AddClone(type, Object, objectName);
        if (type is DiyObjectType.MultiCharacter or DiyObjectType.MultiCharacterMask3)
            Get<IArrangedByPlayer>()?.DeserializeData(objectName);
    }

    /// <summary>Deletes the object for good, with all copies and files.</summary>
    public void Delete()
    {
        SerDes.DeleteTogether(fileNames);
        onDiyObjectDeletedEvent.Raise(this);
        onDiyObjectDeletedStaticEvent.Raise(this);
        DIYObjectLibrary.Instance?.Delete(type, objectName);
    }

    /// <summary>Lets the player select, move, scale and turn the object with the fingers, in the scene editor.</summary>
    public void EnableTouchGestures() => SetTouchGesturesEnabled(true);

    public void DisableTouchGestures() => SetTouchGesturesEnabled(false);

    /// <summary>Called when the scene editor selects the object.</summary>
    public virtual void SelectForEditing() => shadow?.TurnOnShadow();

    public virtual void OnDoneEditing() => shadow?.TurnOffShadow();

    public virtual DIYObjectData Serialize() => new() { name = objectName, type = (uint)type };

    /// <summary>Restores what the record contains beside kind and name. Most objects have nothing else.</summary>
    public virtual void Deserialize(DIYObjectData data) { }

    private void SetTouchGesturesEnabled(bool on)
    {
        SetEnabled<TouchSelectable>(on);
        SetEnabled<DragTranslate>(on);
        SetEnabled<PinchScale>(on);
        SetEnabled<TwistRotate>(on);
    }

    private void SetEnabled<T>(bool on) where T : Component => Get<T>()?.Enabled = on;
}
