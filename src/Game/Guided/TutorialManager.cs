using Engine.Objects;

namespace Game.Guided;

/// <summary>Begins a place's introduction as soon as the curtain is open. There are no tutorials yet.</summary>
public sealed class TutorialManager : Component
{
    public void Initialize() { }
}
