using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Editing;

/// <summary>What the two-finger tool may pick, and what may be done with it.</summary>
public sealed class Interactable : Component
{
    private Sprite? spriteRenderer;

    [Setup] public bool ShouldScale { get; private set; } = true;

    [Setup] public bool ShouldRotate { get; private set; } = true;

    [Setup] public bool ShouldTranslate { get; private set; } = true;

    public bool IsSelected { get; private set; }

    protected override void OnCreated() => spriteRenderer = Get<Sprite>();

    /// <param name="glow">Shines around it.</param>
    public void Select(Color? glow)
    {
        IsSelected = true;
        spriteRenderer?.Highlight = glow;
    }

    public void Deselect()
    {
        IsSelected = false;
        spriteRenderer?.Highlight = null;
    }

    /// <summary>It can be made larger and turned, but stays where it is.</summary>
    public void Pin() => ShouldTranslate = false;

    /// <summary>It can still be picked, but stays as it is.</summary>
    public void Disable() => ShouldScale = ShouldRotate = ShouldTranslate = false;
}
