using Engine.Objects;

namespace Game.App.Touch;

/// <summary>Disables input in the world while this component exists.</summary>
public sealed class InputHandlerDisabler : Component
{
    protected override void OnFrame()
    {
        if (InputHandler.Instance is { EnableInputs: true } handler) handler.EnableInputs = false;
    }
}
