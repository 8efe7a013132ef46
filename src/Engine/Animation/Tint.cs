namespace Engine.Animation;

/// <summary>What the colours of a picture are multiplied with.</summary>
internal enum Tint
{
    None,
    Skin,
    Hair,
}
