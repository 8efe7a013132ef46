using Engine.Drawing;
using Engine.Objects;

namespace Game.Diy.Editing;

/// <summary>Allows <see cref="TransformationPlugin"/> to select an object, and to change it in certain ways.</summary>
public sealed class Interactable : Component
{
    private Sprite? spriteRenderer;

    [Setup] public bool ShouldScale { get; private set; } = true;

    [Setup] public bool ShouldRotate { get; private set; } = true;

    [Setup] public bool ShouldTranslate { get; private set; } = true;

    public bool IsSelected { get; private set; }

    protected override void OnCreated() => spriteRenderer = Get<Sprite>();

    /// <param name="highlight">The colour of the highlight, or null for none.</param>
    public void Select(Color? highlight)
    {
        IsSelected = true;
        spriteRenderer?.Highlight = highlight;
    }

    public void Deselect()
    {
        IsSelected = false;
        spriteRenderer?.Highlight = null;
    }

    /// <summary>Fixes the position. The object can still be scaled and rotated.</summary>
    public void Pin() => ShouldTranslate = false;

    /// <summary>Forbids all changes. The object can still be selected.</summary>
    public void Disable() => ShouldScale = ShouldRotate = ShouldTranslate = false;
}
