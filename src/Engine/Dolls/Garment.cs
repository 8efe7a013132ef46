using System.Numerics;
using Engine.Content;
using Engine.Drawing;

namespace Engine.Dolls;

/// <summary>Something that a limb can show: its bare skin or a piece of clothing.</summary>
/// <param name="Key">The name of its picture in content, as the rig gives it.</param>
/// <param name="Pivot">The point of the picture that lies on the limb's joint. All points are in picture units from the top left.</param>
internal sealed record Garment(ValueNode Key, Vector2 Pivot)
{
    private Picture? picture;

    /// <summary>The picture itself. A missing one is reported and replaced by a placeholder.</summary>
    public Picture Picture => picture ??= Assets.Library.Read<Picture>(Key);

    /// <summary>The position in the drawing order; null for that of the limb.</summary>
    public int? Order { get; init; }

    /// <summary>The name of the tint; null for that of the limb.</summary>
    public string? Tint { get; init; }

    /// <summary>The joints of limbs that are attached to this picture in another place than usual.</summary>
    public IReadOnlyDictionary<string, Vector2> Joints { get; init; } = new Dictionary<string, Vector2>();

    /// <summary>The point at which a held object sits; null for the usual one.</summary>
    public Vector2? Grip { get; init; }

    /// <summary>The angle of a held object, in degrees anticlockwise.</summary>
    public float Tilt { get; init; }

    /// <summary>The versions that other limbs have to show with this garment, such as hair that fits under a hat.</summary>
    public (string Limb, string Version)[] Versions { get; init; } = [];
}
