using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Dolls;

/// <summary>The picture that one limb of a motionless doll shows.</summary>
/// <param name="Corner">The upper left corner of the picture, in picture units: to the right and down.</param>
/// <param name="Tint">The name of the doll's colour in which the picture is tinted, or null.</param>
/// <param name="IsBare">Whether it belongs to the body itself, and isn't clothing.</param>
public readonly record struct Cutout(string Limb, Picture Picture, Vector2 Corner, int Order, string? Tint, bool IsBare)
{
    private const float Margin = 4;

    /// <summary>Combines cutouts into one picture, which is as large as they need.</summary>
    public static Picture Draw(IReadOnlyCollection<Cutout> cutouts, Func<string, Color> colorOf)
    {
        var area = Bounds.Empty;
        foreach (var cutout in cutouts) area = area.With(new Bounds(cutout.Corner, cutout.Corner + cutout.Picture.Size));
        if (area.IsEmpty) area = new Bounds(default, new Vector2(1));
        return Picture.FromParts(area.Size + new Vector2(2 * Margin), [.. from cutout in cutouts
            orderby cutout.Order
            select new PicturePart(cutout.Picture, cutout.Corner - area.Min + new Vector2(Margin),
                cutout.Tint is { } tint ? colorOf(tint) : Color.White)]);
    }
}
