using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Picker;

/// <summary>Lists the items of a category.</summary>
public sealed class ObjectPickerRoomButton : Component
{
    [Setup] private ObjectPickerRoom room = ObjectPickerRoom.None;
    [Setup] private ObjectType type = ObjectType.None;
    [Setup] private SceneObject buttonParent = null!;
    [Setup] private Picture? selectedSprite;
    [Setup] private Picture? normalSprite;

    /// <summary>Raised to list a category. Arguments: its room, the category, the parent for the cells, and this button.</summary>
    public static event Action<ObjectPickerRoom, ObjectType, SceneObject, ObjectPickerRoomButton>? OnClickEvent;

    public ObjectPickerRoom Room => room;

    /// <summary>Whether the category is listed when its section opens.</summary>
    [Setup] public bool isSelected { get; set; }

    protected override void OnCreated()
    {
        Get<Button>()!.OnClick += OnClick;
        SetSelected(false);
    }

    protected override void OnEnabled()
    {
        if (isSelected) OnClick();
    }

    public ObjectType GetObjectType() => type;

    public void SetSelected(bool state) => Get<Image>()?.Picture = state ? selectedSprite : normalSprite;

    [Operation]
    public void OnClick() => OnClickEvent.Raise(room, type, buttonParent, this);
}
