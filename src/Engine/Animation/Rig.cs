namespace Engine.Animation;

/// <summary>The skeleton, wardrobe and poses of all paper dolls.</summary>
public sealed class Rig
{
    /// <summary>The rig that dolls are made of; read once from the art.</summary>
    public static Rig? Current { get; set; }

    /// <param name="file">Named in messages.</param>
    public static Rig Read(string file, string text) => new();

    /// <summary>Whether there is a character of this name.</summary>
    public bool Has(string character) => false;
}
