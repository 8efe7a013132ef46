using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;
using Game.Kitchen.Recipes;
using Game.WorldModel;
using Game.WorldModel.Snapping;
using Timer = Game.Behaviours.Reactions.Timer;

namespace Game.Kitchen.Cooking;

/// <summary>
/// A stove, an oven or a mixer, which cooks the food in its collider, all of it together or piece by piece.
/// The range of a pot has no collider, because that would also contain the food behind the pot, and cooks what is in the container.
/// An oven's range mustn't be in the part that is hidden when the door shuts: a disabled range stops cooking.
/// </summary>
public sealed class CookingRange : Component
{
    private const string PRODUCT_COOK = "Cook";
    private const string PRODUCT_RIGHT_TRIGGER = "Right";
    private const string PRODUCT_WRONG_TRIGGER = "Wrong";
    private const string NOTHING_LEFT_TRIGGER = "Rest";

    private static readonly Collider[] contacts = new Collider[128];

    [Setup] private CookingMode mode;
    [Setup] private RecipeBook recipeBook = null!;
    [Setup] private Animator? cookingAnimator;

    /// <summary>The pot or tray that contains the food. Finished dishes can land in it even while its surfaces are disabled.</summary>
    [Setup] private Container? container;

    [Setup] private SceneObject? burntProductPrefab;
    [Setup] private string rangeTag = "";

    private readonly List<Ingredient> allIngredients = [];
    private readonly List<CombineOutputData> outcomes = []; // found when cooking begins, because a shut door hides the food
    private readonly List<RecipeProduct> currentProducts = [];
    private Timer? timer;
    private Collider? area;
    private List<Collider> containerSurfaces = [];
    private Routine? surfaceEnableCoroutine;
    private bool isCookingCurrently;

    public enum CookingMode { Combination, Individual }

    /// <summary>The tag of recipes for this range.</summary>
    public string RangeTag => rangeTag;

    protected override void OnCreated()
    {
        timer = Get<Timer>();
        area = Get<Collider>();
        recipeBook.OnValidProductPresent += ProcessCombineOutput;
        if (container is not null)
            containerSurfaces = container.Object.AllBelow<Surface>(inactiveToo: true).ConvertAll(static surface => surface.Collider);
    }

    /// <summary>Stops cooking, for instance because a pot was put into a cupboard.</summary>
    protected override void OnDisabled()
    {
        isCookingCurrently = false;
        StopSurfaceEnable();
    }

    protected override void OnDestroyed() => recipeBook.OnValidProductPresent -= ProcessCombineOutput;

    protected override void OnContactEnter(Collider other)
    {
        if (other.Get<Ingredient>() is not { Character: null } food || allIngredients.Contains(food)) return;
        allIngredients.Add(food);
        food.IsInsideRange = true;
    }

    protected override void OnContactExit(Collider other)
    {
        if (other.Get<Ingredient>() is { } food && allIngredients.Remove(food)) food.IsInsideRange = false;
    }

    /// <summary>Whether this food is in the range now.</summary>
    public bool Contains(Ingredient food) =>
        !food.IsHeld && (area is null ? container is not null && food.Object.IsBelow(container.Object) : allIngredients.Contains(food));

    /// <summary>Returns the range of the pot or pan that contains the food, or null.</summary>
    internal static CookingRange? FindFor(Ingredient food) =>
        food.FindAbove<Container>() is { } vessel && vessel.Object.FindBelow<CookingRange>() is { } range && range.container == vessel
            ? range : null;

    /// <summary>
    /// Whether a tap on food should start this range. That applies to pots, while an egg in a pan has to be cracked first.
    /// </summary>
    internal bool HandlesTap()
    {
        if (mode != CookingMode.Combination) return false;
        if (isCookingCurrently) return true;
        FindRecipesForAll();
        return outcomes.Exists(static outcome => outcome.productFound);
    }

    /// <summary>Starts cooking, if the food would become a dish or burn.</summary>
    [Operation]
    public void StartCookingTimer()
    {
        if (isCookingCurrently || timer is null) return;
        FindRecipesForAll();
        if (!outcomes.Exists(static outcome => outcome.productFound || outcome.ingredients.Exists(IsFlammable))) return;
        isCookingCurrently = true;
        PlayCookingProgressAnimation();
        timer.StartTimer();
        TapRing();
    }

    public void PlayCookingProgressAnimation() => cookingAnimator?.SetTrigger(PRODUCT_COOK);

    /// <summary>Finishes cooking, without food that was taken out or eaten meanwhile. Called when the time is up.</summary>
    [Operation]
    public void Cook()
    {
        if (!isCookingCurrently) return;
        isCookingCurrently = false;
        currentProducts.Clear();
        RemoveMissingFood();
        var madeCount = 0;
        var burntCount = 0;
        foreach (var outcome in outcomes)
        {
            if (outcome.productFound) madeCount++;
            else if (outcome.ingredients.Exists(IsFlammable)) burntCount++;
            Finish(outcome);
        }
        if (madeCount + burntCount == 0) cookingAnimator?.SetTrigger(NOTHING_LEFT_TRIGGER);
        else OnCookingFinished(mode == CookingMode.Combination ? madeCount > 0 : madeCount >= burntCount);
    }

    /// <summary>Taps the cooking ring below the pot, which then gets hot and turns its dial.</summary>
    private void TapRing() => container?.Get<Snappable>()?.CurrentSnapPoint?.Get<Tappable>()?.Tap();

    private static bool IsFlammable(Ingredient food) => food.Get<Flammable>() is not null;

    /// <summary>Stores the recipe book's result, which is raised before <see cref="RecipeBook.CheckCombine"/> returns.</summary>
    private void ProcessCombineOutput(
        bool productFound, List<string> finalProducts, List<Ingredient> ingredients, RecipeTuple? recipe, Component? caller)
    {
        if (caller == this) outcomes.Add(new CombineOutputData(productFound, finalProducts, ingredients, recipe));
    }

    private void FindRecipesForAll()
    {
        var candidates = area is null ? container?.Object.AllBelow<Ingredient>() ?? [] : allIngredients;
        FindRecipes(candidates.FindAll(Contains));
    }

    private void FindRecipes(List<Ingredient> food)
    {
        outcomes.Clear();
        if (food.Count == 0) return;
        if (mode == CookingMode.Combination) recipeBook.CheckCombine([.. food], this);
        else foreach (var ingredient in food) recipeBook.CheckCombine([ingredient], this);
    }

    private void RemoveMissingFood()
    {
        var presentFood = FindPresentFood();
        if (outcomes.TrueForAll(outcome => outcome.ingredients.TrueForAll(presentFood.Contains))) return;
        if (mode == CookingMode.Combination)
            FindRecipes([.. outcomes[0].ingredients.Where(presentFood.Contains)]); // the rest may match another recipe
        else outcomes.RemoveAll(outcome => !outcome.ingredients.TrueForAll(presentFood.Contains));
    }

    /// <summary>Returns the food that is still here. Contact events would come too late if a door has just opened.</summary>
    private HashSet<Ingredient> FindPresentFood()
    {
        var food = area is null ? outcomes.SelectMany(static outcome => outcome.ingredients).Where(Contains) : FindFoodIn(area);
        return [.. food.Where(IsAvailable)];

        static bool IsAvailable(Ingredient ingredient) =>
            ingredient is { IsDestroyed: false, IsBeingDestroyed: false, IsBeingUsedUp: false, IsHeld: false };
    }

    private static IEnumerable<Ingredient> FindFoodIn(Collider area)
    {
        var count = Space.Touching(area, contacts);
        return contacts[..count].Select(static collider => collider.Get<Ingredient>()).OfType<Ingredient>();
    }

    private void Finish(CombineOutputData outcome)
    {
        if (outcome.productFound)
            recipeBook.CreateProducts(outcome.finalProducts, outcome.ingredients, outcome.finalProduct!, OnProductsCreated);
        else if (outcome.ingredients.Exists(IsFlammable)) SpawnBurntProduct(outcome.ingredients);
    }

    private void OnCookingFinished(bool isSuccess)
    {
        if (cookingAnimator is null) Log.Warning($"Cooking Range {Name} - Cooking Animator Not Present");
        if (burntProductPrefab is null) Log.Warning($"Cooking Range {Name} - Burnt Product Prefab Not Present");
        cookingAnimator?.SetTrigger(isSuccess ? PRODUCT_RIGHT_TRIGGER : PRODUCT_WRONG_TRIGGER);
    }

    /// <summary>Replaces all flammable food by a single burnt lump.</summary>
    private void SpawnBurntProduct(List<Ingredient> food)
    {
        if (burntProductPrefab is not null)
        {
            var spawnPositions = food.Select(static ingredient => ingredient.GetProductSpawnPosition()?.GetPosition());
            var position = spawnPositions.FirstOrDefault(static spawnPosition => spawnPosition is not null) ?? food[^1].Object.Position;
            var isSorting = food.TrueForAll(static ingredient => ingredient.IsAutoSortingZIndex);
            position.Z = isSorting ? food.Min(static ingredient => ingredient.GetZIndex()) - 0.01f : burntProductPrefab.Position.Z;
            OnProductsCreated([RecipeBook.Make(burntProductPrefab, position, isSorting, food[^1])]);
        }
        foreach (var burntFood in food.FindAll(IsFlammable))
        {
            burntFood.ShouldBeDestroyed = true;
            burntFood.DestroyIngredient();
        }
    }

    private void OnProductsCreated(List<RecipeProduct> products)
    {
        currentProducts.AddRange(products);
        if (container is not null) StartSurfaceEnable();
    }

    private void StartSurfaceEnable()
    {
        if (surfaceEnableCoroutine is not { IsDone: false }) surfaceEnableCoroutine = StartRoutine(LetProductsLand());
    }

    private void StopSurfaceEnable() => StopRoutine(surfaceEnableCoroutine);

    /// <summary>Enables the container's surfaces until the new dish has landed on them.</summary>
    private IEnumerator<Wait> LetProductsLand()
    {
        if (currentProducts.Count == 0) yield break;
        var enabledContainerSurfaces = new List<Collider>();
        var first = currentProducts[0];
        first.onCombinationAnimationCompleted += EnableSurfaces; // when the dish starts to fall
        try
        {
            if (first.HasCompletedCombineAnimation) EnableSurfaces();
            yield return Wait.Until(() => first.IsDestroyed || first.HasCompletedCombineAnimation);
            var falling = currentProducts.Find(static product => product.Get<Draggable>() is not null)?.Get<Draggable>();
            if (falling is null) yield return Wait.Step;
            else yield return Wait.Until(
                () => falling.IsDestroyed || !(falling.IsFalling || falling.CurrentState == Draggable.State.Dropped));
        }
        finally
        {
            first.onCombinationAnimationCompleted -= EnableSurfaces;
            foreach (var surface in enabledContainerSurfaces) surface.Enabled = false;
        }

        void EnableSurfaces()
        {
            foreach (var surface in containerSurfaces)
            {
                if (surface.Enabled) continue;
                surface.Enabled = true;
                enabledContainerSurfaces.Add(surface);
            }
        }
    }

    /// <summary>The recipe book's result for some of the food.</summary>
    /// <param name="finalProduct">The recipe; null if none matches.</param>
    private sealed record CombineOutputData(
        bool productFound, List<string> finalProducts, List<Ingredient> ingredients, RecipeTuple? finalProduct);
}
