using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Game.App;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

// Which recipe fits, and what comes of it.
public sealed partial class RecipeBook
{
    /// <summary>How much nearer a new dish lies than what it was made from.</summary>
    private const float NearerThanIngredients = 0.01f;

    /// <summary>Two slices don't stay on one another: a child would find only one.</summary>
    private const float BetweenProducts = 0.4f;

    private bool canCombine;

    /// <summary>Somebody asked what can be made: whether there is something, its templates, the foods, the recipe, and who asked.</summary>
    public event Action<bool, List<string>, List<Ingredient>, RecipeTuple?, Component?>? OnValidProductPresent;

    /// <summary>Something was made: by which recipe, and the first thing that came of it.</summary>
    public event Action<RecipeTuple, SceneObject>? onValidProductCreated;

    public void EnableCombine() => canCombine = true;

    /// <summary>While a place loads, things fall on one another without becoming dishes.</summary>
    public void DisableCombine() => canCombine = false;

    /// <summary>Looks for a recipe and tells everybody, so that who asked can make it. Answers the recipe, if anything comes of it.</summary>
    public RecipeTuple? CheckCombine(List<Ingredient> ingredients, Component? callerObject)
    {
        if (!canCombine || ingredients.Exists(one => one.IsBeingUsedUp || (callerObject is Ingredient && one != callerObject && !one.CanCombine))) return null;
        var candidates = recipeTable.Where(recipe => recipe.CheckIngredients(ingredients, callerObject)).ToList();
        var chosen = candidates.Count > 1 ? MultiProductChooser(candidates) : candidates.FirstOrDefault();
        var isValid = chosen is { spawnProducts.Count: > 0 } or { destroyIngredients.Count: > 0 };
        List<string> products = [.. chosen?.spawnProducts ?? []];
        OnValidProductPresent.Raise(tell => tell(isValid, products, ingredients, chosen, callerObject));
        return isValid ? chosen : null;
    }

    /// <summary>Foods that are named go before types; among equals chance decides, by weight.</summary>
    public static RecipeTuple MultiProductChooser(IReadOnlyList<RecipeTuple> candidates)
    {
        var fewestTypes = candidates.Min(static recipe => recipe.typeCount);
        var kept = candidates.Where(recipe => recipe.typeCount == fewestTypes).ToList();
        if (kept.Count == 1) return kept[0];
        var left = Chance.Dice.Next(1, Math.Max(2, kept.Sum(static recipe => recipe.weight)));
        var drawn = kept.Find(recipe => (left -= recipe.weight) <= 0) ?? kept[^1];
        var equal = kept.FindAll(recipe => recipe.weight == drawn.weight);
        return equal[Chance.Dice.Next(equal.Count)];
    }

    /// <summary>
    /// Makes things as soon as their templates are there. Until then what is used up is out of sight and takes part in nothing else;
    /// should nothing come of it, it is back.
    /// </summary>
    public void CreateProducts(List<string> products, List<Ingredient> ingredients, RecipeTuple recipe, Action<List<RecipeProduct>>? callback = null)
    {
        if (products.Count == 0) return;
        var usedUp = ingredients.FindAll(recipe.UsesUp);
        foreach (var ingredient in usedUp) ingredient.LetGoOfAll(); // also of one another
        foreach (var ingredient in usedUp) ingredient.BeginUsingUp();
        GetSpawmnablesAsGameObjects(products, templates =>
        {
            var made = OnProductsLoaded(templates, ingredients, recipe);
            foreach (var ingredient in usedUp) ingredient.Alive()?.EndUsingUp();
            callback?.Invoke(made);
        });
    }

    /// <summary>Loads one template a name, and hands all that there are over at once.</summary>
    public static void GetSpawmnablesAsGameObjects(List<string> products, Action<List<SceneObject>> callback)
    {
        var templates = new List<SceneObject>();
        var arrived = 0;
        foreach (var product in products)
        {
            Assets.Template(product).Then(template =>
            {
                if (template is not null) templates.Add(template);
                if (++arrived == products.Count) callback(templates);
            });
        }
    }

    /// <summary>Puts copies of the templates where the ingredients are, and uses those up. If they have all been eaten meanwhile, nothing is made.</summary>
    public List<RecipeProduct> OnProductsLoaded(List<SceneObject> templates, List<Ingredient> ingredients, RecipeTuple recipe)
    {
        var present = ingredients.FindAll(static one => !one.IsGone && !one.IsDying);
        if (templates.Count == 0 || present.Count == 0) return [];
        var place = PlaceFor(present);
        var isSorting = present.Exists(static one => one.IsAutoSortingZIndex);
        var depth = present.Min(static one => one.GetZIndex()) - NearerThanIngredients;
        var made = new List<RecipeProduct>();
        foreach (var template in templates)
        {
            var product = Make(template, new Vector3(place, isSorting ? depth : template.Position.Z), isSorting);
            if (templates.Count > 1) product.StepAside((made.Count - (templates.Count - 1) / 2f) * BetweenProducts);
            made.Add(product);
        }
        foreach (var one in present) one.DisableAndResetCombineAbility();
        foreach (var one in present)
        {
            one.ShouldBeDestroyed = recipe.UsesUp(one);
            one.DestroyIngredient();
        }
        onValidProductCreated.Raise(recipe, made[0].Object);
        return made;
    }

    internal static RecipeProduct Make(SceneObject template, Vector3 place, bool isSorting)
    {
        var copy = template.Copy(place);
        var product = copy.GetOrAddComponent<RecipeProduct>();
        copy.Get<Snappable>()?.DisableSnapAbility(); // a new dish is to be seen, not to vanish into a hand
        product.Created(isSorting);
        return product;
    }

    /// <summary>The first place that an ingredient names for it, else where the last one lies.</summary>
    private static Vector2 PlaceFor(List<Ingredient> ingredients) =>
        (ingredients.Find(static one => one.GetProductSpawnPosition() is not null)?.GetProductSpawnPosition()?.GetPosition() ?? ingredients[^1].Object.Position).Flat();
}
