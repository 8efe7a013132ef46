/*
 * Fills a recipe view with copies of its templates when RecipeHint calls Init, and leaves closing
 * to FullScreenInteractionCoordinator.
 */
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.FullScreen;

/// <summary>Shows a recipe in full screen: the ingredients with plus signs between them, and the dish.</summary>
public sealed class FullScreenHintController : Component
{
    [Setup] private SceneObject ingredientParentObject = null!;
    [Setup] private SceneObject ingredientPrefab = null!;
    [Setup] private SceneObject plusPrefab = null!;
    [Setup] private Image productImage = null!;

    /// <summary>
    /// Adds copies without removing earlier ones, so a second call would append to the first row.
    /// </summary>
    public void Init(IReadOnlyList<Picture> ingredients, Picture product)
    {
        for (var i = 0; i < ingredients.Count; i++)
        {
            // Skipped for index 0, so three ingredients get two plus signs.
            if (i > 0) plusPrefab.Copy(ingredientParentObject);
            ingredientPrefab.Copy(ingredientParentObject).Child("Picture")!.Get<Image>()!.Picture = ingredients[i];
        }
        productImage.Picture = product;
    }

    /// <summary>
    /// Closes whichever view is current.
    /// </summary>
    [Operation]
    public void Dismiss() => FullScreenInteractionCoordinator.Dismiss();
}
