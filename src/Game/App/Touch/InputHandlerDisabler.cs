using Engine.Objects;

namespace Game.App.Touch;

/// <summary>Keeps input in the world disabled while this component is active. Doesn't enable it again afterwards.</summary>
public sealed class InputHandlerDisabler : Component
{
    protected override void OnFrame()
    {
        if (InputHandler.Instance is { EnableInputs: true } handler) handler.EnableInputs = false;
    }
}
