using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A cell of the collection book, with an item's number and stars, and its name once it is unlocked.</summary>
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

    /// <summary>The number on the page, starting at 1; 0 before the cell has one.</summary>
    public int itemIndex { get; private set; }

    public bool isUnlocked { get; private set; }

    /// <summary>The visible name, which is the item's own once it is unlocked.</summary>
    public string CollectionName => itemNameText.Text;

    /// <summary>Creates the item's stars.</summary>
    public void Initialize(int numStars)
    {
        itemNameTextLockedColor = itemNameText.Color;
        itemNameTextLockedName = itemNameText.Text;
        starImages = [.. Enumerable.Range(0, numStars).Select(_ => starImagePrefab.Copy(starImageParent).Get<Image>()!)];
        lockedStarSprite = starImages.FirstOrDefault()?.Picture;
    }

    public void RegisterCollectionList(CollectionList page) => collection = page;

    public void SetIndex(int index)
    {
        itemIndex = index;
        collectionItemIndexText.Text = $"{index}.";
    }

    /// <summary>Shows the item as unlocked.</summary>
    /// <param name="isQuiet">Whether it was unlocked earlier, so that it isn't marked as new.</param>
    /// <returns>The number on the page.</returns>
    public int Unlock(string itemName, bool isQuiet)
    {
        isUnlocked = true;
        UpdateLook(itemName, itemNameTextUnlockedColor, unlockedStarSprite);
        newItemObject.Active = !isQuiet;
        return itemIndex;
    }

    /// <summary>Counts the item as viewed. The mark for new items stays until the player turns the page.</summary>
    public CollectionList? MarkItemAsSeen()
    {
        hideNewItemText = true;
        collection?.MarkItemAsSeenInCollection(CollectionName);
        return collection;
    }

    /// <summary>Shows the item as locked.</summary>
    public void ResetUI()
    {
        isUnlocked = false;
        newItemObject.Active = false;
        UpdateLook(itemNameTextLockedName, itemNameTextLockedColor, lockedStarSprite);
    }

    protected override void OnDisabled()
    {
        if (hideNewItemText) newItemObject.Active = false;
    }

    private void UpdateLook(string itemName, Color color, Picture? star)
    {
        itemNameText.Text = itemName;
        itemNameText.Color = color;
        foreach (var image in starImages) image.Picture = star;
        Get<CollectionItemPicture>()?.Show(isUnlocked);
    }
}
