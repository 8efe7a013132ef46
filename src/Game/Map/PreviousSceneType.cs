using Engine.Objects;

namespace Game.Map;

/// <summary>What kind of place the player came from.</summary>
public sealed class PreviousSceneType : Component
{
    public enum PreviousSceneTypes { None, Map, DiyScene, Learn, Online }
}
