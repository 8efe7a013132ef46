using Engine.Objects;

namespace Engine.Animation;

/// <summary>A paper doll: its parts hang on one another below the object's child Main, and its animator moves them.</summary>
public sealed class Doll : Component
{
    [Setup] private string character = "";

    /// <summary>Lays out a whole doll on an object: the component, and below Main an object for each part, such as Main/neck/head/face.</summary>
    public static Doll Lay(SceneObject on, string character) => on.Add<Doll>(doll => doll.character = character);

    /// <summary>Puts on an outfit, which dresses several parts at once.</summary>
    public void WearOutfit(string outfit) { }

    /// <summary>Shows a picture of the wardrobe on a part, or on both of a pair; null takes it off.</summary>
    /// <param name="part">Such as torso, or sleeve for both sleeves.</param>
    public void Wear(string part, string? picture) { }

    /// <summary>What a part wears, whatever a clip shows at the moment.</summary>
    public string? Worn(string part) => null;
}
