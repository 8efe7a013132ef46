using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Dyes some sprites in one colour: hair, a wall, a dress. It can be told to leave them alone for a while.</summary>
public sealed class Recolorer : Component
{
    [Setup] private List<Drawable> spriteRenderers = [];
    [Setup] private string defaultColor = "";
    [Setup] private string? tint; // of the doll that it belongs to, who dyes her own pictures: they change with each pose

    private bool hasInitialized;
    private bool isPaused;

    /// <summary>Which part of a person the sprites are.</summary>
    [Setup] public string bodyPart { get; private set; } = "";

    /// <summary>The colour asked for last, as it was written.</summary>
    public string CurrentColorHex { get; private set; } = "";

    private Doll? Doll => tint is null ? null : FindAbove<Doll>();

    protected override void OnCreated() => Initialize();

    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        Recolor(defaultColor.Length > 0 ? defaultColor : Doll?.ColorOf(tint!).ToHex() ?? "");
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
        Doll?.Dye(tint!, color);
        foreach (var sprite in spriteRenderers)
            if (!sprite.IsGone) sprite.Tint = color;
    }
}
