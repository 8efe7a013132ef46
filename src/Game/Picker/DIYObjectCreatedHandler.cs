using Engine.Objects;
using Game.WorldModel;

namespace Game.Picker;

/// <summary>Opens the list that contains an item which has just been made.</summary>
public sealed class DIYObjectCreatedHandler : Component
{
    public void EnableCreatedObjectSection(ObjectType objectType)
    {
        if (objectType == ObjectType.None) return;
        foreach (var button in Object.AllBelow<ObjectPickerRoomButton>())
            if (button.GetObjectType() == objectType) button.OnClick();
    }
}
