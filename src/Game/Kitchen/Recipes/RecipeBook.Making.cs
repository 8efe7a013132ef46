using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Game.App;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

// Finds the matching recipe and makes its products.
public sealed partial class RecipeBook
{
    /// <summary>How much nearer to the viewer a new dish is than its ingredients.</summary>
    private const float DepthOffset = 0.01f;

    /// <summary>The distance between several products, so that none covers another.</summary>
    private const float ProductDistance = 0.4f;

    private bool canCombine;

    /// <summary>
    /// Raised after every search for a recipe:
    /// whether one matches, the templates of its products, the ingredients, the recipe, and the caller.
    /// </summary>
    public event Action<bool, List<string>, List<Ingredient>, RecipeTuple?, Component?>? OnValidProductPresent;

    /// <summary>Raised when something was made, with the recipe and its first product.</summary>
    public event Action<RecipeTuple, SceneObject>? onValidProductCreated;

    public void EnableCombine() => canCombine = true;

    /// <summary>Disables all recipes while a place is loading, because items then fall on one another.</summary>
    public void DisableCombine() => canCombine = false;

    /// <summary>
    /// Searches for a recipe and raises <see cref="OnValidProductPresent"/>, so that the caller can make it.
    /// Returns null if no recipe matches, or if the recipe would change nothing.
    /// </summary>
    public RecipeTuple? CheckCombine(List<Ingredient> ingredients, Component? callerObject)
    {
        if (!canCombine || ingredients.Exists(IsUnavailable)) return null;
        var candidates = recipeTable.Where(recipe => recipe.CheckIngredients(ingredients, callerObject)).ToList();
        var chosen = candidates.Count > 1 ? MultiProductChooser(candidates) : candidates.FirstOrDefault();
        var isValid = chosen is { spawnProducts.Count: > 0 } or { destroyIngredients.Count: > 0 };
        List<string> products = [.. chosen?.spawnProducts ?? []];
        OnValidProductPresent.Raise(handler => handler(isValid, products, ingredients, chosen, callerObject));
        return isValid ? chosen : null;

        bool IsUnavailable(Ingredient ingredient) =>
            ingredient.IsBeingUsedUp || (callerObject is Ingredient && ingredient != callerObject && !ingredient.CanCombine);
    }

    /// <summary>Chooses a recipe with the fewest ingredients that are types. Among several, it chooses at random, by weight.</summary>
    public static RecipeTuple MultiProductChooser(IReadOnlyList<RecipeTuple> candidates)
    {
        var fewestTypes = candidates.Min(static recipe => recipe.typeCount);
        var preferred = candidates.Where(recipe => recipe.typeCount == fewestTypes).ToList();
        return preferred.Count == 1 ? preferred[0] : WeightedDraw.ChooseWeightFirst(preferred, static recipe => recipe.weight);
    }

    /// <summary>
    /// Makes the products as soon as their templates are loaded.
    /// Until then, all food that is used up is hidden and can't be used otherwise.
    /// If no product is made, the food appears again.
    /// </summary>
    public void CreateProducts(
        List<string> products, List<Ingredient> ingredients, RecipeTuple recipe, Action<List<RecipeProduct>>? callback = null)
    {
        if (products.Count == 0) return;
        var usedUp = ingredients.FindAll(recipe.UsesUp);
        foreach (var ingredient in usedUp) ingredient.DropEverything(); // they may lie on one another
        foreach (var ingredient in usedUp) ingredient.HideWhileCombining();
        GetSpawmnablesAsGameObjects(products, templates =>
        {
            var createdProducts = OnProductsLoaded(templates, ingredients, recipe);
            foreach (var ingredient in usedUp) ingredient.Alive()?.ShowAfterCombining();
            callback?.Invoke(createdProducts);
        });
    }

    /// <summary>Loads the templates, and passes on all that exist when the last one is loaded.</summary>
    public static void GetSpawmnablesAsGameObjects(List<string> products, Action<List<SceneObject>> callback)
    {
        var templates = new List<SceneObject>();
        var loaded = 0;
        foreach (var product in products)
        {
            Assets.LoadTemplate(product).Then(template =>
            {
                if (template is not null) templates.Add(template);
                if (++loaded == products.Count) callback(templates);
            });
        }
    }

    /// <summary>
    /// Creates the products at the position of their ingredients, and destroys what is used up. Makes nothing if all ingredients are gone.
    /// </summary>
    public List<RecipeProduct> OnProductsLoaded(List<SceneObject> templates, List<Ingredient> ingredients, RecipeTuple recipe)
    {
        var present = ingredients.FindAll(static ingredient => !ingredient.IsDestroyed && !ingredient.IsBeingDestroyed);
        if (templates.Count == 0 || present.Count == 0) return [];
        var position = GetPosition(present);
        var isSorting = present.Exists(static ingredient => ingredient.IsAutoSortingZIndex);
        var depth = present.Min(static ingredient => ingredient.GetZIndex()) - DepthOffset;
        var createdProducts = new List<RecipeProduct>();
        foreach (var template in templates)
        {
            var product = Make(template, new Vector3(position, isSorting ? depth : template.Position.Z), isSorting, present[^1]);
            if (templates.Count > 1) product.MoveAside((createdProducts.Count - (templates.Count - 1) / 2f) * ProductDistance);
            createdProducts.Add(product);
        }
        foreach (var ingredient in present) ingredient.DisableAndResetCombineAbility();
        foreach (var ingredient in present)
        {
            ingredient.ShouldBeDestroyed = recipe.UsesUp(ingredient);
            ingredient.DestroyIngredient();
        }
        onValidProductCreated.Raise(recipe, createdProducts[0].Object);
        return createdProducts;
    }

    /// <summary>
    /// Creates a product and starts to show it. If the food is in a pot or on a plate, so is the product from the beginning,
    /// because the player may carry the pot away while the product is still being shown.
    /// </summary>
    internal static RecipeProduct Make(SceneObject template, Vector3 position, bool isSorting, Ingredient food)
    {
        var copy = template.Copy(position);
        var product = copy.GetOrAddComponent<RecipeProduct>();
        copy.Get<Snappable>()?.DisableSnapAbility(); // a new dish has to be seen before it snaps to a hand
        if (food.Object.Parent?.Get<Surface>() is { } surface && surface.FindAbove<Container>() is not null)
            copy.Get<Draggable>()?.SetInitialSurface(surface);
        product.Created(isSorting);
        return product;
    }

    /// <summary>Returns the first position that an ingredient specifies, or else that of the last ingredient.</summary>
    private static Vector2 GetPosition(List<Ingredient> ingredients)
    {
        var spawnPositions = ingredients.Select(static ingredient => ingredient.GetProductSpawnPosition()?.GetPosition());
        return (spawnPositions.FirstOrDefault(static position => position is not null) ?? ingredients[^1].Object.Position).Flat();
    }
}
