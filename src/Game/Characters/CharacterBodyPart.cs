using Engine.Drawing;
using Engine.Objects;

namespace Game.Characters;

/// <summary>A picture that is part of a character, with its sorting order among the others.</summary>
public sealed class CharacterBodyPart : Component
{
    [Setup] private Sprite? spriteRenderer;

    private int defaultSortingOrder;

    protected override void OnCreated() => Initialize();

    /// <summary>Stores the picture's original sorting order. Has an effect only once.</summary>
    public void Initialize()
    {
        if (spriteRenderer is not null) return;
        spriteRenderer = Get<Sprite>();
        defaultSortingOrder = spriteRenderer?.Order ?? 0;
    }

    public void SetSortingOrder(int order) => spriteRenderer?.Order = order;

    /// <summary>Moves the picture into the range of sorting orders that is reserved for its character.</summary>
    public void OccupyBandwidth(Bandwidth bandwidth) => SetSortingOrder(bandwidth.startIndex + defaultSortingOrder);

    public void ResetSortingOrder() => SetSortingOrder(defaultSortingOrder);
}
