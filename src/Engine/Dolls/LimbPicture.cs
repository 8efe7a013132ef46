using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Dolls;

/// <summary>The picture that one limb of a motionless doll shows.</summary>
/// <param name="Corner">The upper left corner of the picture, in picture units: to the right and down.</param>
/// <param name="Tint">The name of the doll's colour in which the picture is tinted, or null.</param>
/// <param name="IsBare">Whether it belongs to the body itself, and isn't clothing.</param>
public readonly record struct LimbPicture(string Limb, Picture Picture, Vector2 Corner, int Order, string? Tint, bool IsBare)
{
    private const float Margin = 4;

    /// <summary>Combines the pictures of several limbs into one, which is as large as they need.</summary>
    public static Picture Combine(IReadOnlyCollection<LimbPicture> pictures, Func<string, Color> colorOf)
    {
        var area = Bounds.Empty;
        foreach (var limb in pictures) area = area.With(new Bounds(limb.Corner, limb.Corner + limb.Picture.Size));
        if (area.IsEmpty) area = new Bounds(default, new Vector2(1));
        return Picture.FromParts(area.Size + new Vector2(2 * Margin), [.. from limb in pictures
            orderby limb.Order
            select new PicturePart(limb.Picture, limb.Corner - area.Min + new Vector2(Margin),
                limb.Tint is { } tint ? colorOf(tint) : Color.White)]);
    }
}
