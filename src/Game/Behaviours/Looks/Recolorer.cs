using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Dyes some sprites in one colour: hair, a wall, a dress. It can be told to leave them alone for a while.</summary>
public sealed class Recolorer : Component
{
    [Setup] private List<Drawable> spriteRenderers = [];
    [Setup] private string defaultColor = "";
    [Setup] private DollPart dollPart; // a doll dyes its own pictures: they change with each pose

    private bool hasInitialized;
    private bool isPaused;

    public enum DollPart { None, Skin, Hair }

    /// <summary>Which part of a person the sprites are.</summary>
    [Setup] public string bodyPart { get; private set; } = "";

    /// <summary>The colour asked for last, as it was written.</summary>
    public string CurrentColorHex { get; private set; } = "";

    private Doll? Doll => dollPart == DollPart.None ? null : FindAbove<Doll>();

    /// <summary>What a doll has by herself.</summary>
    private Color? DollColor => dollPart == DollPart.Skin ? Doll?.Skin : Doll?.Hair;

    protected override void OnCreated() => Initialize();

    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        Recolor(defaultColor.Length > 0 ? defaultColor : DollColor?.ToHex() ?? "");
    }

    /// <param name="hexColor">With or without the sign in front. What is no colour changes nothing.</param>
    [Operation]
    public void Recolor(string hexColor)
    {
        Initialize();
        CurrentColorHex = hexColor.StartsWith('#') ? hexColor : $"#{hexColor}";
        if (Color.TryParse(CurrentColorHex, out var color)) Dye(color);
    }

    public void Recolor(Color color)
    {
        Initialize();
        Dye(color);
        CurrentColorHex = color.ToHex();
    }

    /// <summary>Others may colour the sprites, for example as a silhouette.</summary>
    [Operation]
    public void Pause() => isPaused = true;

    [Operation]
    public void Resume()
    {
        isPaused = false;
        if (hasInitialized) Recolor(CurrentColorHex);
    }

    private void Dye(Color color)
    {
        if (isPaused) return;
        if (Doll is { } doll)
        {
            if (dollPart == DollPart.Skin) doll.Skin = color;
            else doll.Hair = color;
        }
        foreach (var sprite in spriteRenderers)
            if (!sprite.IsGone) sprite.Tint = color;
    }
}
