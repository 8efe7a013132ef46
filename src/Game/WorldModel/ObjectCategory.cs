using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Where the catalogue shows a thing.</summary>
public sealed class ObjectCategory : Component
{
    [Setup] private ObjectPickerRoom room = ObjectPickerRoom.None;
    [Setup] private ObjectType roomType = ObjectType.None;

    public ObjectPickerRoom Room => room;

    public ObjectType RoomType => roomType;

    public void SetRoomType(ObjectPickerRoom newRoom, ObjectType type) => (room, roomType) = (newRoom, type);
}
