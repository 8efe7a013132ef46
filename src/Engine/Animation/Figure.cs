using Engine.Drawing;

namespace Engine.Animation;

/// <summary>One person of the rig, and what she looks like before anybody dresses her.</summary>
/// <param name="Outfit">What she wears by herself.</param>
/// <param name="Wear">What goes with every outfit, such as her hair.</param>
/// <param name="SeatRise">How far the seat that is her own lifts her feet off the floor, in world units; null if she has none.</param>
internal sealed record Figure(Body Body, Color Skin, Color Hair, string Outfit, IReadOnlyDictionary<string, string?> Wear, float? SeatRise)
{
    /// <summary>Finds all pictures that she can ever show, so that nobody waits for one later.</summary>
    public void FindPictures()
    {
        foreach (var limb in Body.Limbs)
            foreach (var garment in limb.Garments.Values) _ = garment?.Picture;
    }
}
