using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>Shows a collection item on its cell, in shades of a single colour until it is unlocked.</summary>
public sealed class CollectionItemLikeness : Component
{
    [Setup] private Image image = null!;
    [Setup] private Fade print = null!; // covers everything that shows the item
    [Setup] private Color printDark = Color.Black;
    [Setup] private Color printLight = Color.White;
    [Setup] private SceneObject foundFace = null!;

    private CollectionItemData? item;
    private SceneObject? dish;

    public void Initialize(CollectionItemData shown)
    {
        item = shown;
        image.Picture = shown.picture;
        Show(found: false);
    }

    public void Show(bool found)
    {
        foundFace.Active = found;
        print.Duotone = found ? null : new Duotone(printDark, printLight);
    }

    /// <summary>Builds a dish's likeness only when its page is shown.</summary>
    protected override void OnEnabled()
    {
        if (dish is null && item is { picture: null } && Assets.Exists<SceneObject>(item.GetID()))
            Assets.Template(item.GetID()).Then(ShowDish);
    }

    private void ShowDish(SceneObject? template)
    {
        if (template is not null && dish is null && !IsDestroyed) dish = ObjectPreview.Make(template, image.Object, Frame.Of(image.Object).Size);
    }
}
