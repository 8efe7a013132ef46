using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.WorldModel;

namespace Game.Picker;

/// <summary>Fills the list beside it with one kind of things.</summary>
public sealed class ObjectPickerRoomButton : Component
{
    [Setup] private ObjectPickerRoom room = ObjectPickerRoom.None;
    [Setup] private ObjectType type = ObjectType.None;
    [Setup] private SceneObject buttonParent = null!;
    [Setup] private Picture? selectedSprite;
    [Setup] private Picture? normalSprite;

    /// <summary>A list was asked for: which room and kind, where it is shown, and by which button.</summary>
    public static event Action<ObjectPickerRoom, ObjectType, SceneObject, ObjectPickerRoomButton>? OnClickEvent;

    public ObjectPickerRoom Room => room;

    /// <summary>Opens by itself with its page.</summary>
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
