using System.Numerics;
using Engine.Animation;

namespace Engine.Dolls;

/// <summary>A way to hold oneself. Limbs go by their place in the body.</summary>
internal sealed class Pose
{
    /// <summary>Changes nothing.</summary>
    public static readonly Pose None = new();

    /// <summary>How limbs are turned and moved.</summary>
    public (int Limb, Channel Channel, Vector2 Value)[] Moves { get; init; } = [];

    /// <summary>What limbs show meanwhile, by the words of the wardrobe.</summary>
    public (int Limb, string? Word)[] Pictures { get; init; } = [];

    /// <summary>The version of their pictures that limbs show, where there is one.</summary>
    public (int Limb, string Version)[] Versions { get; init; } = [];

    /// <summary>Limbs that show the pictures of another one.</summary>
    public (int Limb, int Other)[] Like { get; init; } = [];
}
