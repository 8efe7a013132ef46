using Engine.Animation;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Picker;

// A thing that a player made: its picture, and a name that can be changed.
public sealed partial class DIYSpawnButton
{
    private const string OBJECT_SPAWNED_ANIM_TRIGGER_NAME = "Spawn";

    [Setup] private Image? photo;
    [Setup] private Label? displayText;
    [Setup] private Button? nameEditButton;

    private EnterNamePanel? enterNamePanel;
    private string displayName = "";

    /// <summary>The kind under which it is listed; none for ready-made things.</summary>
    public ObjectType buttonObjectType { get; set; } = ObjectType.None;

    /// <summary>What the gallery knows it by: its name without its maker.</summary>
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

    /// <param name="displayTexture">Its picture.</param>
    /// <param name="objectName">Its name, "#" and the maker's id.</param>
    /// <param name="shownName">What the player calls it.</param>
    /// <param name="kind">Where it is listed.</param>
    /// <param name="onSpawnCallback">Puts it into the place: its kind, its name, and whether under the finger.</param>
    /// <param name="namePanelToUse">Asks for another name.</param>
    public void Initialize(
        DiyObjectType type, Picture displayTexture, string objectName, string shownName, ObjectType kind, Action<DiyObjectType, string, bool> onSpawnCallback, EnterNamePanel? namePanelToUse)
    {
        (DiyObjectType, Name, buttonObjectType, this.onSpawnCallback) = (type, objectName, kind, onSpawnCallback);
        Object.Name = $"Cell{uploadedName}";
        DisplayName = string.IsNullOrWhiteSpace(shownName) ? uploadedName : shownName;
        TextureMemoryManager.Add(displayTexture, Object);
        if (photo is not null) (photo.Picture, photo.Object.Active) = (displayTexture, true);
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

    /// <summary>The player turned the thing.</summary>
    /// <param name="rotation">Degrees against the clock.</param>
    public void SetDiyImageRotation(float rotation) => photo?.Object.LocalAngle = rotation;

    /// <summary>It was made a moment ago.</summary>
    public void PlaySpawnAnimationOnCreated() => Get<Animator>()?.SetTrigger(OBJECT_SPAWNED_ANIM_TRIGGER_NAME);

    private static bool CanBeRenamed(DiyObjectType type) => type == DiyObjectType.StaticBG || DiyObjectTypeHelper.isFurniture(type);

    private void EditName() => Renaming.Ask(enterNamePanel, DiyObjectType, Name, uploadedName, DisplayName, newName => DisplayName = newName);
}
