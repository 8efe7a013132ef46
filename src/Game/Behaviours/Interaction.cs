using Engine.Objects;

namespace Game.Behaviours;

/// <summary>One thing that happens in answer to a touch, a landing, a timer.</summary>
public sealed class Interaction
{
    [Setup] private CallList calls = new();

    public void Invoke() => calls.Invoke();
}
