using Engine.Objects;

namespace Game.App.Touch;

/// <summary>Keeps the world out of reach for as long as it is there.</summary>
public sealed class InputHandlerDisabler : Component
{
    protected override void OnFrame()
    {
        if (InputHandler.Instance is { EnableInputs: true } handler) handler.EnableInputs = false;
    }
}
