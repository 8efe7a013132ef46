using System.Numerics;
using Engine.Content;
using Engine.Drawing;

namespace Engine.Animation;

/// <summary>What a limb can show: bare skin, a face, a piece of clothing.</summary>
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
    public Tint? Tint { get; init; }

    /// <summary>Where limbs hang on it that would else hang on their usual joint.</summary>
    public IReadOnlyDictionary<string, Vector2> Joints { get; init; } = new Dictionary<string, Vector2>();

    /// <summary>Where a held thing sits, if it shows the hand.</summary>
    public Vector2? Grip { get; init; }

    /// <summary>How far a held thing is tilted at the mouth, in degrees against the clock.</summary>
    public float Bite { get; init; }

    /// <summary>The versions that other limbs show with it: hair that fits under a hat.</summary>
    public (string Limb, string Version)[] Versions { get; init; } = [];
}
