using System.Numerics;
using Engine.Content;
using Engine.Drawing;

namespace Engine.Dolls;

/// <summary>What a limb can show: itself, or a piece of clothing.</summary>
/// <param name="Key">Its picture in content, as the rig names it.</param>
/// <param name="Pivot">The point of the picture that lies on the limb's joint. This and all other points are in picture units from the top left.</param>
internal sealed record Garment(ValueNode Key, Vector2 Pivot)
{
    private Picture? picture;

    /// <summary>If there is none, that is reported and something friendly takes its place.</summary>
    public Picture Picture => picture ??= Assets.Library.Read<Picture>(Key);

    /// <summary>Its place in the drawing order, if not the limb's.</summary>
    public int? Order { get; init; }

    /// <summary>If not the limb's.</summary>
    public string? Tint { get; init; }

    /// <summary>Where limbs hang on it that would else hang on their usual joint.</summary>
    public IReadOnlyDictionary<string, Vector2> Joints { get; init; } = new Dictionary<string, Vector2>();

    /// <summary>Where a held thing sits, if that isn't where it always does.</summary>
    public Vector2? Grip { get; init; }

    /// <summary>How far a held thing is tilted, in degrees against the clock.</summary>
    public float Tilt { get; init; }

    /// <summary>The versions that other limbs show with it: what fits under it.</summary>
    public (string Limb, string Version)[] Versions { get; init; } = [];
}
