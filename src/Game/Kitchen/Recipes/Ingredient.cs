using System.Numerics;
using Engine;
using Engine.Animation;
using Engine.Objects;
using Engine.Physics;
using Game.App;
using Game.App.Cameras;
using Game.App.Touch;
using Game.Kitchen.Cooking;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Kitchen.Recipes;

/// <summary>
/// Food that can become part of a dish: when it is let go on other food, tapped, or clicks onto something. People carry it as well, since some
/// dishes need a cook.
/// </summary>
public class Ingredient : Component, ICovered
{
    private const string CharacterType = "CHARACTER";
    private const string OnCombineTrigger = "OnCombine";

    private static readonly Collider[] around = new Collider[64];
    private static readonly HashSet<Ingredient> hidden = [];

    /// <summary>Where dishes made with it appear, if not in its own place.</summary>
    [Setup] private Waypoint? productSpawnPosition;

    [Setup] private bool printDebugLogs;

    private Base? _base;
    private Draggable? draggable;
    private Snappable? snappable;
    private Tappable? tappable;
    private bool canCombine = true;
    private long lastUsedInFrame = -1;
    private int cookingRangeCount;

    /// <summary>What is out of sight for a moment because something is being made of it. Who saves the room in that moment must not forget it.</summary>
    public static IReadOnlyCollection<Ingredient> Hidden => hidden;

    [Setup] public RecipeBook? recipeBook { get; private set; }

    /// <summary>What recipes call it.</summary>
    [Setup] public string ingredientName { get; private set; } = "";

    /// <summary>Which kind of food it is.</summary>
    [Setup] public string ingredientType { get; private set; } = "";

    public ISomebody? Character { get; private set; }

    public Snappable? Snappable => snappable;

    /// <summary>Not in a hand or behind a shut door, nor in the frame in which something has just been made of it.</summary>
    public bool CanCombine => canCombine && lastUsedInFrame != Time.Frame;

    /// <summary>In a child's hand, or in that of a friend: nobody may take it out of there.</summary>
    public bool IsHeld => draggable is { CanBeDragged: true } || snappable?.CurrentSnapPoint?.FindAbove<ISomebody>() is not null;

    /// <summary>A cooking place holds it and will see to it. They may overlap, so it counts them.</summary>
    public bool IsInsideRange
    {
        get => cookingRangeCount > 0;
        set => cookingRangeCount += value ? 1 : -1;
    }

    /// <summary>The dish that was just made leaves nothing of it.</summary>
    public bool ShouldBeDestroyed { get; set; }

    /// <summary>Something is being made of it at this moment, or somebody eats it: it takes part in nothing else.</summary>
    public bool IsBeingUsedUp { get; internal set; }

    public bool IsAutoSortingZIndex => _base is { IsAutoSortingZIndex: true };

    protected override void OnCreated()
    {
        (_base, draggable, snappable, tappable, Character) = (Get<Base>(), Get<Draggable>(), Get<Snappable>(), Get<Tappable>(), Get<ISomebody>());
        if (Character is not null) ingredientType = CharacterType;
        if (draggable is not null)
        {
            draggable.OnPickedUpEvent += DisableCombineAbility;
            draggable.OnDraggedEndEvent += OnDraggedEnd;
            draggable.OnDroppedEvent += EnableCombineAbility;
        }
        if (snappable is not null)
        {
            snappable.OnSnappedEvent += DisableCombineAbility;
            snappable.OnSnappedEvent += SnappableRecipeCall;
        }
        tappable?.OnTapEvent += SingleIngredientRecipeCall;
        recipeBook?.OnValidProductPresent += CreateProduct;
    }

    protected override void OnDestroyed()
    {
        hidden.Remove(this);
        if (draggable is not null)
        {
            draggable.OnPickedUpEvent -= DisableCombineAbility;
            draggable.OnDraggedEndEvent -= OnDraggedEnd;
            draggable.OnDroppedEvent -= EnableCombineAbility;
        }
        if (snappable is not null)
        {
            snappable.OnSnappedEvent -= DisableCombineAbility;
            snappable.OnSnappedEvent -= SnappableRecipeCall;
        }
        tappable?.OnTapEvent -= SingleIngredientRecipeCall;
        if (recipeBook is not null) recipeBook.OnValidProductPresent -= CreateProduct; // the book outlives all places
    }

    void ICovered.OnCoversChanged()
    {
        if (Covers.AreShutOver(Object)) DisableCombineAbility();
        else if (FindAbove<ICover>()?.AllowsRecipes != false) EnableCombineAbility();
    }

    void ICovered.OnTakenIn(Container container)
    {
        if (!container.AllowRecipes) DisableCombineAbility();
    }

    public string GetName() => _base?.GetName() ?? "";

    /// <summary>How near to the viewer it lies; the smaller, the nearer.</summary>
    public float GetZIndex() => _base?.TargetPosition.Z ?? Object.Position.Z;

    public Waypoint? GetProductSpawnPosition() => productSpawnPosition.Alive();

    public void EnableCombineAbility()
    {
        canCombine = true;
        if (printDebugLogs) Log.Info($"{ingredientName} can combine");
    }

    /// <summary>What nobody can carry takes part at any time.</summary>
    public void DisableCombineAbility()
    {
        if (printDebugLogs) Log.Info($"{ingredientName} cannot combine");
        if (draggable is not null) canCombine = false;
    }

    /// <summary>Something was made with it: it rests until the next frame.</summary>
    public void DisableAndResetCombineAbility() => lastUsedInFrame = Time.Frame;

    /// <summary>Vanishes, if the last dish used it up. What lies on it or hangs on it stays.</summary>
    public void DestroyIngredient()
    {
        if (!ShouldBeDestroyed) return;
        LetGoOfAll();
        Object.Destroy();
    }

    [Operation]
    public void Animate()
    {
        if (Get<Animator>() is { } animator) animator.SetTrigger(OnCombineTrigger);
        else Log.Error($"{Name}: This looks like it's an old prefab. No animator found.");
    }

    /// <summary>What lies on it or hangs on it falls.</summary>
    internal void LetGoOfAll()
    {
        foreach (var surface in Object.AllBelow<Surface>(inactiveToo: true)) surface.UnparentAndDropAllObjects();
        foreach (var point in Object.AllBelow<SnapPoint>(inactiveToo: true)) point.UnsnapAll();
    }

    /// <summary>Out of sight until the dish is there that it becomes.</summary>
    internal void BeginUsingUp()
    {
        IsBeingUsedUp = true;
        hidden.Add(this);
        Object.Active = false;
    }

    /// <summary>If nothing has come of it, it is back, and falls into place.</summary>
    internal void EndUsingUp()
    {
        IsBeingUsedUp = false;
        hidden.Remove(this);
        if (IsDying) return;
        Object.Active = true;
        if (snappable is not { IsSnapped: true }) draggable?.Fall();
    }

    /// <summary>Let go on other food. Who lies in a cooking place waits for that, and where people are, food is for them.</summary>
    private void OnDraggedEnd(ref bool shouldFall)
    {
        if (IsInsideRange || recipeBook is null || Get<Collider>() is not { } shape) return;
        var touching = new List<Ingredient>();
        var count = Space.Touching(shape, around);
        for (var i = 0; i < count; i++)
        {
            if (around[i].Object.IsBelow(Object)) continue;
            if (around[i].FindAbove<ISomebody>() is not null) return;
            if (around[i].Get<Ingredient>() is { } other && !touching.Contains(other)) touching.Add(other);
        }
        foreach (var other in touching)
        {
            if (recipeBook.CheckCombine([this, other], this) is not { } recipe) continue;
            if (!recipe.UsesUp(this)) StepAside(other);
            return;
        }
    }

    /// <summary>A jar or a knife comes down beside what it was let go on, so that neither hides the other.</summary>
    private void StepAside(Ingredient other)
    {
        if (draggable is null || other.Get<Collider>()?.Bounds is not { } taken || Get<Collider>()?.Bounds is not { } own) return;
        var distance = (taken.Size.X + own.Size.X) / 2;
        var (left, right) = (taken.Center.X - distance, taken.Center.X + distance);
        var isOnLeft = own.Center.X < taken.Center.X;
        if (other.draggable?.LandedSurface.Alive() is { } ground)
        {
            if (isOnLeft && left < ground.GetLeftEdge()) isOnLeft = false;
            else if (!isOnLeft && right > ground.GetRightEdge()) isOnLeft = true;
        }
        draggable.SetPosition(draggable.GetDragPosition() + new Vector2((isOnLeft ? left : right) - own.Center.X, 0));
        draggable.ClampCurrentPosition(); // the ground may end where the room does
    }

    private void SingleIngredientRecipeCall()
    {
        var range = CookingRange.Around(this);
        if (range?.IsMeantByTap() == true || recipeBook?.CheckCombine([this], tappable) is null) range?.StartCookingTimer();
    }

    private void SnappableRecipeCall()
    {
        if (recipeBook is null || snappable?.CurrentSnapPoint is not { } point) return;
        List<Ingredient> both = [this];
        if (point.FindAbove<Ingredient>() is { } holder) both.Add(holder);
        recipeBook.CheckCombine(both, snappable);
    }

    /// <summary>Everybody hears the book's answer; it is for the one who asked.</summary>
    private void CreateProduct(bool isValid, List<string> products, List<Ingredient> ingredients, RecipeTuple? recipe, Component? callerObject)
    {
        if (isValid && callerObject is not null && (callerObject == this || callerObject == snappable || callerObject == tappable)) recipeBook!.CreateProducts(products, ingredients, recipe!);
    }
}
