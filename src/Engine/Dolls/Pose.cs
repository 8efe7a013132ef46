using System.Numerics;
using Engine.Animation;

namespace Engine.Dolls;

/// <summary>A pose for all limbs of a body, which are given by their indices.</summary>
internal sealed class Pose
{
    /// <summary>A pose that changes nothing.</summary>
    public static readonly Pose None = new();

    /// <summary>The angles and offsets of limbs.</summary>
    public (int Limb, Channel Channel, Vector2 Value)[] Moves { get; init; } = [];

    /// <summary>The garments that limbs show in this pose, by name.</summary>
    public (int Limb, string? Garment)[] Pictures { get; init; } = [];

    /// <summary>The versions of their pictures that limbs show, where there are any.</summary>
    public (int Limb, string Version)[] Versions { get; init; } = [];

    /// <summary>The limbs that show the pictures of another limb.</summary>
    public (int Limb, int Other)[] PictureSources { get; init; } = [];
}
