using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

// Items made by players: a photo, and a display name that can be changed.
public sealed partial class DIYSpawnButton
{
    private const string OBJECT_SPAWNED_ANIM_TRIGGER_NAME = "Spawn";

    [Setup] private Image? photo;
    [Setup] private Label? displayText;
    [Setup] private Button? nameEditButton;

    private EnterNamePanel? enterNamePanel;
    private string displayName = "";

    /// <summary>The category in which the item is listed; none for ready-made items.</summary>
    public ObjectType buttonObjectType { get; set; } = ObjectType.None;

    /// <summary>The name in the gallery's records, which is the full name without the device id.</summary>
    public string uploadedName => DIYObjectLibrary.GetNameWithoutDeviceId(Name);

    public string DisplayName
    {
        get => displayName;
        set
        {
            displayName = value;
            displayText?.Text = value;
        }
    }

    /// <param name="displayTexture">The item's picture.</param>
    /// <param name="objectName">The full name: the item's name, "#" and the id of the device on which it was made.</param>
    /// <param name="displayName">The display name.</param>
    /// <param name="category">The category in which the item is listed.</param>
    /// <param name="onSpawnCallback">Spawns the item. Arguments: its type, its full name, and whether it appears under the finger.</param>
    /// <param name="namePanelToUse">Asks for another display name.</param>
    public void Initialize(
        DiyObjectType type, Picture displayTexture, string objectName, string displayName, ObjectType category,
        Action<DiyObjectType, string, bool> onSpawnCallback, EnterNamePanel? namePanelToUse)
    {
        DiyObjectType = type;
        Name = objectName;
        buttonObjectType = category;
        this.onSpawnCallback = onSpawnCallback;
        Object.Name = $"Cell{uploadedName}";
        DisplayName = string.IsNullOrWhiteSpace(displayName) ? uploadedName : displayName;
        TextureMemoryManager.Add(displayTexture, Object);
        if (photo is not null)
        {
            photo.Picture = displayTexture;
            photo.Object.Active = true;
        }
        displayText?.Object.Active = true;
        if (DIYEditorList.GetSavedObjectData(type, objectName, out var rotation, out _)) SetDiyImageRotation(rotation);
        displayImage = displayTexture;
        if (editButton is not null && DIYEditorList.HasDIYEditor(type))
        {
            editButton.Object.Active = true;
            editButton.OnClick += EditObject;
        }
        if (namePanelToUse is null || nameEditButton is null || !CanBeRenamed(type)) return;
        enterNamePanel = namePanelToUse;
        nameEditButton.Object.Active = true;
        nameEditButton.OnClick += EditName;
    }

    /// <summary>Turns the picture as the player has turned the item.</summary>
    /// <param name="rotation">The angle in degrees, anticlockwise.</param>
    public void SetDiyImageRotation(float rotation) => photo?.Object.LocalAngle = rotation;

    /// <summary>Plays the animation for an item that has just been made.</summary>
    public void PlaySpawnAnimationOnCreated() => Get<Animator>()?.SetTrigger(OBJECT_SPAWNED_ANIM_TRIGGER_NAME);

    private static bool CanBeRenamed(DiyObjectType type) => type == DiyObjectType.StaticBG || DiyObjectTypeHelper.isFurniture(type);

    private void EditName() =>
        DisplayNameEditor.Ask(enterNamePanel, DiyObjectType, Name, uploadedName, DisplayName, newName => DisplayName = newName);
}
