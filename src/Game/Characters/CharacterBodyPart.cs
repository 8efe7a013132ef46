using Engine.Drawing;
using Engine.Objects;

namespace Game.Characters;

/// <summary>A picture that is a part of a person, with its place among the others.</summary>
public sealed class CharacterBodyPart : Component
{
    [Setup] private Sprite? spriteRenderer;

    private int defaultSortingOrder;

    protected override void OnCreated() => Initialize();

    /// <summary>Remembers where it lies; whoever comes first does it.</summary>
    public void Initialize()
    {
        if (spriteRenderer is not null) return;
        spriteRenderer = Get<Sprite>();
        defaultSortingOrder = spriteRenderer?.Order ?? 0;
    }

    public void SetSortingOrder(int order) => spriteRenderer?.Order = order;

    /// <summary>Moves into the orders that are kept for its person.</summary>
    public void OccupyBandwidth(Bandwidth bandwidth) => SetSortingOrder(bandwidth.startIndex + defaultSortingOrder);

    public void ResetSortingOrder() => SetSortingOrder(defaultSortingOrder);
}
