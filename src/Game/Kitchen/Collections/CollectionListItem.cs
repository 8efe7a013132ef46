using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A cell of the book: a thing's number and stars, and its name once it was found.</summary>
public sealed class CollectionListItem : Component
{
    [Setup] private Label collectionItemIndexText = null!;
    [Setup] private SceneObject starImageParent = null!;
    [Setup] private Label itemNameText = null!;
    [Setup] private Color itemNameTextUnlockedColor;
    [Setup] private SceneObject newItemObject = null!;
    [Setup] private SceneObject starImagePrefab = null!;
    [Setup] private Picture unlockedStarSprite = null!;

    private Image[] starImages = [];
    private Picture? lockedStarSprite;
    private Color itemNameTextLockedColor;
    private string itemNameTextLockedName = "";
    private CollectionList? collection;
    private bool hideNewItemText;

    /// <summary>Its number on the page, from 1; 0 as long as it has none.</summary>
    public int itemIndex { get; private set; }

    public bool isUnlocked { get; private set; }

    /// <summary>The name that it shows: that of the thing, once it was found.</summary>
    public string CollectionName => itemNameText.Text;

    /// <summary>Gets ready, with as many stars as the thing brings.</summary>
    public void Initialize(int numStars)
    {
        (itemNameTextLockedColor, itemNameTextLockedName) = (itemNameText.Color, itemNameText.Text);
        starImages = [.. Enumerable.Range(0, numStars).Select(_ => starImagePrefab.Copy(starImageParent).Get<Image>()!)];
        lockedStarSprite = starImages.FirstOrDefault()?.Picture;
    }

    public void RegisterCollectionList(CollectionList page) => collection = page;

    public void SetIndex(int index)
    {
        itemIndex = index;
        collectionItemIndexText.Text = $"{index}.";
    }

    /// <summary>The thing was found.</summary>
    /// <param name="quiet">Long ago, so that it is nothing new.</param>
    /// <returns>Its number.</returns>
    public int Unlock(string itemName, bool quiet)
    {
        isUnlocked = true;
        Draw(itemName, itemNameTextUnlockedColor, unlockedStarSprite);
        newItemObject.Active = !quiet;
        return itemIndex;
    }

    /// <summary>The player has looked at it. Its mark stays until she turns the page.</summary>
    public CollectionList? MarkItemAsSeen()
    {
        hideNewItemText = true;
        collection?.MarkItemAsSeenInCollection(CollectionName);
        return collection;
    }

    /// <summary>As if it had never been found.</summary>
    public void ResetUI()
    {
        isUnlocked = false;
        newItemObject.Active = false;
        Draw(itemNameTextLockedName, itemNameTextLockedColor, lockedStarSprite);
    }

    protected override void OnDisabled()
    {
        if (hideNewItemText) newItemObject.Active = false;
    }

    private void Draw(string itemName, Color color, Picture? star)
    {
        (itemNameText.Text, itemNameText.Color) = (itemName, color);
        foreach (var image in starImages) image.Picture = star;
        Get<CollectionItemLikeness>()?.Show(isUnlocked);
    }
}
