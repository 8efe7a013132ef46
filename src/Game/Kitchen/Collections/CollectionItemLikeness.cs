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
    private Picture? known;
    private bool isFound;

    public void Initialize(CollectionItemData shown, string collectionName)
    {
        (item, known) = (shown, shown.picture);
        CollectionLook.Find(collectionName, look =>
        {
            unknown = look.unknown;
            Draw();
        });
    }

    public void Show(bool found)
    {
        isFound = found;
        foundFace.Active = found;
        Draw();
    }

    // A dish is only made to be looked at when somebody turns to its page.
    protected override void OnEnabled() => Draw();

    private void Draw()
    {
        image.Picture = isFound ? known ?? unknown : unknown;
        if (!isFound || known is not null || !IsActiveAndEnabled || item?.GetID() is not { } dish || !Assets.Exists<SceneObject>(dish)) return;
        Assets.Template(dish).Then(template =>
        {
            known = template?.Child("Main")?.FindBelow<Sprite>()?.Picture; // not its shadow
            if (known is not null) Draw();
        });
    }
}
