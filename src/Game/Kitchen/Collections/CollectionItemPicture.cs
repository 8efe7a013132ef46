using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>Shows a collection item on its cell, in shades of a single colour until it is unlocked.</summary>
public sealed class CollectionItemPicture : Component
{
    [Setup] private Image image = null!;
    [Setup] private Fade fade = null!; // covers everything that shows the item
    [Setup] private Color lockedDark = Color.Black;
    [Setup] private Color lockedLight = Color.White;
    [Setup] private SceneObject unlockedPart = null!;

    private CollectionItemData? item;
    private SceneObject? dishPreview;

    public void Initialize(CollectionItemData itemData)
    {
        item = itemData;
        image.Picture = itemData.picture;
        Show(isUnlocked: false);
    }

    public void Show(bool isUnlocked)
    {
        unlockedPart.Active = isUnlocked;
        fade.Duotone = isUnlocked ? null : new Duotone(lockedDark, lockedLight);
    }

    /// <summary>Creates the preview of a dish only when its page is shown.</summary>
    protected override void OnEnabled()
    {
        if (dishPreview is null && item is { picture: null } && Assets.Exists<SceneObject>(item.GetID()))
            Assets.LoadTemplate(item.GetID()).Then(ShowDish);
    }

    private void ShowDish(SceneObject? template)
    {
        if (template is not null && dishPreview is null && !IsDestroyed)
            dishPreview = ObjectPreview.Make(template, image.Object, Frame.Of(image.Object).Size);
    }
}
