using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>The order of the stickers in an own scene. It determines which one is visible where several overlap.</summary>
/// <param name="back">The depth of the sticker behind all others.</param>
/// <param name="front">A depth in front of all stickers.</param>
internal sealed class StickerOrder(float back, float front)
{
    private readonly List<DIYStaticObject> stickers = []; // from back to front

    public void Add(DIYStaticObject sticker)
    {
        stickers.Add(sticker);
        SortByDepth();
    }

    public void Remove(DIYStaticObject sticker) => stickers.Remove(sticker);

    public void BringToFront(DIYStaticObject sticker)
    {
        stickers.Remove(sticker);
        stickers.Add(sticker);
        UpdateDepths();
        foreach (var other in stickers) other.IsInGame = false; // so that the depth of all stickers is saved
    }

    /// <summary>Sorts the stickers by depth. In places saved by older versions, those that the player never touched have none.</summary>
    public void SortByDepth() =>
        stickers.Sort(static (one, other) => (other.IsInGame, other.ZPosition).CompareTo((one.IsInGame, one.ZPosition)));

    public void UpdateDepths()
    {
        for (var i = 0; i < stickers.Count; i++) stickers[i].ZPosition = back + i * (front - back) / stickers.Count;
    }
}
