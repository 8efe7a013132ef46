using System.Numerics;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Dolls;

/// <summary>What one limb shows of a doll that stands still.</summary>
/// <param name="Corner">The upper left corner of its picture, in picture units: to the right and down.</param>
/// <param name="Tint">The colour of the doll that it is dyed in.</param>
/// <param name="IsBare">Her body shows it by itself: nobody put it on.</param>
public readonly record struct Cutout(string Limb, Picture Picture, Vector2 Corner, int Order, string? Tint, bool IsBare)
{
    private const float Air = 4;

    /// <summary>Lays them into one picture, as large as they need.</summary>
    public static Picture Draw(IReadOnlyCollection<Cutout> cutouts, Func<string, Color> colorOf)
    {
        var area = Bounds.Empty;
        foreach (var cutout in cutouts) area = area.With(new Bounds(cutout.Corner, cutout.Corner + cutout.Picture.Size));
        if (area.IsEmpty) area = new Bounds(default, new Vector2(1));
        return Picture.FromParts(area.Size + new Vector2(2 * Air), [.. from cutout in cutouts
            orderby cutout.Order
            select new PicturePart(cutout.Picture, cutout.Corner - area.Min + new Vector2(Air), cutout.Tint is { } tint ? colorOf(tint) : Color.White)]);
    }
}
