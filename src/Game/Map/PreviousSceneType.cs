using Engine.Objects;

namespace Game.Map;

/// <summary>Declares the kinds of places from which the player can come.</summary>
public sealed class PreviousSceneType : Component
{
    public enum PreviousSceneTypes { None, Map, DiyScene, Learn, Online }
}
