using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;

namespace Game.Behaviours.Looks;

/// <summary>Gives several sprites one colour, for example hair or a wall. It can be paused while other components colour them.</summary>
public sealed class Recolorer : Component
{
    [Setup] private List<Drawable> spriteRenderers = [];
    [Setup] private string defaultColor = "";
    // Name of a doll's tint to change instead; the doll colours its pictures itself, since they change with each pose.
    [Setup] private string? tint;

    private bool hasInitialized;
    private bool isPaused;

    /// <summary>The part of a character's body that the sprites show.</summary>
    [Setup] public string bodyPart { get; private set; } = "";

    /// <summary>The colour that was set last, as hexadecimal digits with or without "#".</summary>
    public string CurrentColorHex { get; private set; } = "";

    private Doll? Doll => tint is null ? null : FindAbove<Doll>();

    protected override void OnCreated() => Initialize();

    public void Initialize()
    {
        if (hasInitialized) return;
        hasInitialized = true;
        Recolor(defaultColor.Length > 0 ? defaultColor : Doll?.GetColor(tint!).ToHex() ?? "");
    }

    /// <param name="hexColor">With or without "#". If it isn't a colour, the sprites don't change.</param>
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

    /// <summary>Lets other components colour the sprites, for example as a silhouette, until <see cref="Resume"/> is called.</summary>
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
            if (!sprite.IsDestroyed) sprite.Tint = color;
    }
}
