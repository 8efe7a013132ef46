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
/// Food that can become part of a dish when it is dropped on other food, tapped, or snapped to a point.
/// Characters have this component as well, because some recipes need a cook.
/// </summary>
public class Ingredient : Component, ICovered
{
    /// <summary>The <see cref="ingredientType"/> of all characters.</summary>
    internal const string CharacterType = "CHARACTER";

    private const string OnCombineTrigger = "OnCombine";

    private static readonly Collider[] contacts = new Collider[64];
    private static readonly HashSet<Ingredient> hidden = [];

    /// <summary>The position of dishes made with this ingredient; if null, the ingredient's own.</summary>
    [Setup] private Waypoint? productSpawnPosition;

    [Setup] private bool printDebugLogs;

    private Base? _base;
    private Draggable? draggable;
    private Snappable? snappable;
    private Tappable? tappable;
    private bool canCombine = true;
    private long lastUsedInFrame = -1;
    private int cookingRangeCount;

    /// <summary>All food that is hidden while something is made of it. It has to be saved with the room.</summary>
    public static IReadOnlyCollection<Ingredient> Hidden => hidden;

    [Setup] public RecipeBook? recipeBook { get; private set; }

    /// <summary>The name in recipes.</summary>
    [Setup] public string ingredientName { get; private set; } = "";

    /// <summary>The type of food, such as vegetable.</summary>
    [Setup] public string ingredientType { get; private set; } = "";

    public ICharacter? Character { get; private set; }

    public Snappable? Snappable => snappable;

    /// <summary>
    /// Whether the ingredient can be combined now. It can't while it is held, snapped or behind a closed door,
    /// nor in the frame in which something was made with it.
    /// </summary>
    public bool CanCombine => canCombine && lastUsedInFrame != Time.Frame;

    /// <summary>Whether the player or a character holds the ingredient, so that nothing else may take it.</summary>
    public bool IsHeld => draggable is { CanBeDragged: true } || snappable?.CurrentSnapPoint?.FindAbove<ICharacter>() is not null;

    /// <summary>
    /// Whether a cooking range contains the ingredient and will handle it. Ranges may overlap, so the setter counts them.
    /// </summary>
    public bool IsInsideRange
    {
        get => cookingRangeCount > 0;
        set => cookingRangeCount += value ? 1 : -1;
    }

    /// <summary>Whether the last recipe has used up the ingredient.</summary>
    public bool ShouldBeDestroyed { get; set; }

    /// <summary>Whether the ingredient is being eaten or made into something, so that nothing else can use it.</summary>
    public bool IsBeingUsedUp { get; internal set; }

    public bool IsAutoSortingZIndex => _base is { IsAutoSortingZIndex: true };

    protected override void OnCreated()
    {
        _base = Get<Base>();
        draggable = Get<Draggable>();
        snappable = Get<Snappable>();
        tappable = Get<Tappable>();
        Character = Get<ICharacter>();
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
        if (recipeBook is not null) recipeBook.OnValidProductPresent -= CreateProduct; // the recipe book outlives all places
    }

    void ICovered.OnCoversChanged()
    {
        if (Covers.IsCovered(Object)) DisableCombineAbility();
        else if (FindAbove<ICover>()?.AllowsRecipes != false) EnableCombineAbility();
    }

    void ICovered.OnPutIntoContainer(Container container)
    {
        if (!container.AllowRecipes) DisableCombineAbility();
    }

    public string GetName() => _base?.GetName() ?? "";

    /// <summary>Returns the depth; smaller values are nearer to the viewer.</summary>
    public float GetZIndex() => _base?.TargetPosition.Z ?? Object.Position.Z;

    public Waypoint? GetProductSpawnPosition() => productSpawnPosition.Alive();

    public void EnableCombineAbility()
    {
        canCombine = true;
        if (printDebugLogs) Log.Info($"{ingredientName} can combine");
    }

    /// <summary>Excludes the ingredient from recipes, unless it is food that can't be carried.</summary>
    public void DisableCombineAbility()
    {
        if (printDebugLogs) Log.Info($"{ingredientName} cannot combine");
        if (draggable is not null) canCombine = false;
    }

    /// <summary>Excludes the ingredient from recipes until the next frame, because something was made with it.</summary>
    public void DisableAndResetCombineAbility() => lastUsedInFrame = Time.Frame;

    /// <summary>Destroys the ingredient if the last recipe has used it up. Everything on it is dropped first.</summary>
    public void DestroyIngredient()
    {
        if (!ShouldBeDestroyed) return;
        DropEverything();
        Object.Destroy();
    }

    [Operation]
    public void Animate()
    {
        if (Get<Animator>() is { } animator) animator.SetTrigger(OnCombineTrigger);
        else Log.Error($"{Name}: This looks like it's an old prefab. No animator found.");
    }

    /// <summary>Drops everything that lies on the ingredient or is snapped to it.</summary>
    internal void DropEverything()
    {
        foreach (var surface in Object.AllBelow<Surface>(inactiveToo: true)) surface.UnparentAndDropAllObjects();
        foreach (var point in Object.AllBelow<SnapPoint>(inactiveToo: true)) point.UnsnapAll();
    }

    /// <summary>Hides the ingredient while something is made of it.</summary>
    internal void HideWhileCombining()
    {
        IsBeingUsedUp = true;
        hidden.Add(this);
        Object.Active = false;
    }

    /// <summary>Shows the ingredient again and lets it fall, unless it was used up.</summary>
    internal void ShowAfterCombining()
    {
        IsBeingUsedUp = false;
        hidden.Remove(this);
        if (IsBeingDestroyed) return;
        Object.Active = true;
        if (snappable is not { IsSnapped: true }) draggable?.Fall();
    }

    /// <summary>
    /// Combines the ingredient with the food on which it was dropped.
    /// In a cooking range, that is left to the range, and food that touches a character is for the character to eat.
    /// </summary>
    private void OnDraggedEnd(ref bool shouldFall)
    {
        if (IsInsideRange || recipeBook is null || Get<Collider>() is not { } collider) return;
        var touching = new List<Ingredient>();
        var count = Space.Touching(collider, contacts);
        for (var i = 0; i < count; i++)
        {
            if (contacts[i].Object.IsBelow(Object)) continue;
            if (contacts[i].FindAbove<ICharacter>() is not null) return;
            if (contacts[i].Get<Ingredient>() is { } other && !touching.Contains(other)) touching.Add(other);
        }
        foreach (var other in touching)
        {
            if (recipeBook.CheckCombine([this, other], this) is not { } recipe) continue;
            if (!recipe.UsesUp(this)) MoveAside(other);
            return;
        }
    }

    /// <summary>Moves a jar or a knife beside the food on which it was dropped, so that neither covers the other.</summary>
    private void MoveAside(Ingredient other)
    {
        if (draggable is null || other.Get<Collider>()?.Bounds is not { } otherBounds || Get<Collider>()?.Bounds is not { } bounds) return;
        var distance = (otherBounds.Size.X + bounds.Size.X) / 2;
        var left = otherBounds.Center.X - distance;
        var right = otherBounds.Center.X + distance;
        var isOnLeft = bounds.Center.X < otherBounds.Center.X;
        if (other.draggable?.LandedSurface.Alive() is { } surface)
        {
            if (isOnLeft && left < surface.GetLeftEdge()) isOnLeft = false;
            else if (!isOnLeft && right > surface.GetRightEdge()) isOnLeft = true;
        }
        draggable.SetPosition(draggable.GetDragPosition() + new Vector2((isOnLeft ? left : right) - bounds.Center.X, 0));
        draggable.ClampCurrentPosition(); // keeps it inside the place
    }

    private void SingleIngredientRecipeCall()
    {
        var range = CookingRange.FindFor(this);
        if (range?.HandlesTap() == true || recipeBook?.CheckCombine([this], tappable) is null) range?.StartCookingTimer();
    }

    private void SnappableRecipeCall()
    {
        if (recipeBook is null || snappable?.CurrentSnapPoint is not { } point) return;
        List<Ingredient> ingredients = [this];
        if (point.FindAbove<Ingredient>() is { } holder) ingredients.Add(holder);
        recipeBook.CheckCombine(ingredients, snappable);
    }

    /// <summary>Makes the products if this ingredient has asked for them: the event is raised for all ingredients.</summary>
    private void CreateProduct(
        bool isValid, List<string> products, List<Ingredient> ingredients, RecipeTuple? recipe, Component? callerObject)
    {
        if (isValid && callerObject is not null && (callerObject == this || callerObject == snappable || callerObject == tappable))
            recipeBook!.CreateProducts(products, ingredients, recipe!);
    }
}
