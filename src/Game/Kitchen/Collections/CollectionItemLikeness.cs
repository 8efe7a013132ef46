using Engine.Content;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>Shows on a cell what was found; before that, only what kind of thing is missing.</summary>
public sealed class CollectionItemLikeness : Component
{
    [Setup] private Image image = null!;
    [Setup] private SceneObject foundFace = null!;

    private CollectionItemData? item;
    private Picture? unknown;
    private SceneObject? dish;
    private bool isFound;

    public void Initialize(CollectionItemData shown)
    {
        item = shown;
        CollectionLook.Find(shown.collectionName, look =>
        {
            unknown = look.unknown;
            Draw();
        });
    }

    public void Show(bool found)
    {
        isFound = foundFace.Active = found;
        Draw();
    }

    protected override void OnEnabled() => Draw();

    private void Draw()
    {
        image.Picture = isFound ? item?.picture : unknown;
        if (dish is not null) dish.Active = isFound;
        // A dish is only made to be looked at when somebody turns to its page.
        else if (isFound && IsActiveAndEnabled && item is { picture: null } && Assets.Exists<SceneObject>(item.GetID())) Assets.Template(item.GetID()).Then(ShowDish);
    }

    private void ShowDish(SceneObject? template)
    {
        if (template is null || dish is not null || IsGone) return;
        dish = Likeness.Make(template, image.Object, Frame.Of(image.Object).Size);
        dish.Active = isFound;
    }
}
