using Engine.Objects;
using Game.App.Touch;

namespace Game.Picker;

/// <summary>Lets buttons and animations switch touch input on and off.</summary>
public sealed class InputHandlerHelper : Component
{
    [Operation]
    public void EnableInputs()
    {
        if (ObjectPicker.CharacterInstance is { isHangerButtonPressed: true }) return;
        InputHandler.Instance?.EnableInputs = true;
    }

    [Operation]
    public void DisableInputs() => InputHandler.Instance?.EnableInputs = false;
}
