/*
 * Holds an item's room and kind, both None until setup or SetRoomType gives them values;
 * SetRoomType replaces the two together, so they stay a pair.
 */
using Engine.Objects;

namespace Game.WorldModel;

/// <summary>Decides where the catalogue shows an item.</summary>
public sealed class ObjectCategory : Component
{
    [Setup] private ObjectPickerRoom room = ObjectPickerRoom.None;
    [Setup] private ObjectType roomType = ObjectType.None;

    public ObjectPickerRoom Room => room;

    public ObjectType RoomType => roomType;

    public void SetRoomType(ObjectPickerRoom newRoom, ObjectType type)
    {
        room = newRoom;
        roomType = type;
    }
}
