/*
 * Connects the kitchen of one place with the collection book, which outlives it. A valid product
 * from the recipe book goes through UnlockRecipe to CollectionsListOverlay.Unlock, which saves it
 * and raises the events that this component answers with the banner, the dot and the stars. Items
 * unlocked elsewhere arrive through the same events. Initialize starts the listening for dishes,
 * while the events of the book are connected in OnStarted.
 */
using System.Numerics;
using Engine.Animation;
using Engine.Objects;
using Game.Kitchen.Recipes;
using Trellum.UI;

namespace Game.Kitchen.Collections;

/// <summary>
/// Unlocks dishes that are made for the first time.
/// For everything that is unlocked, it shows a banner, the number of stars, and a dot on the book's button.
/// </summary>
public sealed class RecipesUnlocker : Component
{
    private const string NOTIFICATION_DOT_ANIM_TRIGGER = "NotificationDotActive";

    [Setup] private RecipeBook recipeBook = null!;
    [Setup] private UnlockedCollectionsItemList unlockedCollectionsItemList = null!;
    [Setup] private CollectionItemNameDisplayPool collectionItemTabPool = null!;
    [Setup] private SceneObject notificationDot = null!;
    [Setup] private TextTemplate? starsHudDisplayBox;
    [Setup] private InteractionList onRecipeUnlocked = new();

    /// <summary>
    /// Remembered so that OnEnabled can give the animator its flag again.
    /// </summary>
    private bool isNotificationDotActive;
    private Animator? hudAnimator;
    /// <summary>
    /// Kept so that OnDestroyed removes the handlers from the same book that got them.
    /// </summary>
    private CollectionsListOverlay? book;

    /// <summary>Raised when a dish was made for the first time.</summary>
    public event Action? onRecipeUnlockedEvent;

    protected override void OnCreated() => hudAnimator = Object.FindBelow<Animator>();

    protected override void OnEnabled() => hudAnimator?.SetFlag(NOTIFICATION_DOT_ANIM_TRIGGER, isNotificationDotActive);

    protected override void OnStarted()
    {
        book = CollectionsListOverlay.Instance;
        if (book is null) return;
        book.onUpdatedEvent += UpdateStarsHudValue;
        book.onItemUnlockedEvent += OnItemUnlocked;
        book.onAllItemsViewedEvent += OnAllItemsVIewed;
        ToggleNotificationDot(book.HasNewItems); // from the previous place
    }

    protected override void OnDestroyed()
    {
        Deinitialize();
        if (book is null) return;
        book.onUpdatedEvent -= UpdateStarsHudValue;
        book.onItemUnlockedEvent -= OnItemUnlocked;
        book.onAllItemsViewedEvent -= OnAllItemsVIewed;
    }

    /// <summary>Starts to listen for new dishes.</summary>
    public void Initialize()
    {
        // Each call adds a handler, and Deinitialize removes one, so calls should come in pairs.
        recipeBook.onValidProductCreated += UnlockRecipe;
        if (unlockedCollectionsItemList.HasInitialized)
        {
            UpdateStarsHudValue();
            return;
        }
        // Subscribed before the call, so that the event isn't missed if the list is ready at once.
        unlockedCollectionsItemList.onInitializedEvent += UpdateStarsHudValue;
        unlockedCollectionsItemList.Initialize(recipeBook);
    }

    public void Deinitialize()
    {
        recipeBook.onValidProductCreated -= UnlockRecipe;
        unlockedCollectionsItemList.onInitializedEvent -= UpdateStarsHudValue;
    }

    /// <summary>Unlocks a dish. Intermediate products have no name and aren't unlocked.</summary>
    private void UnlockRecipe(RecipeTuple recipe, SceneObject product)
    {
        if (string.IsNullOrWhiteSpace(recipe.productID) || string.IsNullOrWhiteSpace(recipe.recipeName)) return;
        var dish = new CollectionItemData(recipe.productID, recipe.recipeName, recipe.categoryName, recipe.numStars);
        // False for a dish that was unlocked before, for a collection that isn't in the book, and
        // if there is no book, so nothing is raised then.
        if (!CollectionsListOverlay.Unlock(dish, product)) return;
        onRecipeUnlockedEvent.Raise();
        onRecipeUnlocked.InvokeAll();
    }

    /// <summary>
    /// Runs inside CollectionsListOverlay.Unlock, which then lets the last enqueued banner follow
    /// the product. The banner therefore has to be started here at once, not later.
    /// </summary>
    private void OnItemUnlocked(string itemName, int numStars, Vector2? position)
    {
        ToggleNotificationDot(true);
        var banner = collectionItemTabPool.GetNextAvailable();
        if (position is { } worldPosition) banner.Animate(itemName, numStars, worldPosition);
        else banner.Animate(itemName, numStars);
    }

    private void OnAllItemsVIewed() => ToggleNotificationDot(false);

    private void ToggleNotificationDot(bool active)
    {
        notificationDot.Active = isNotificationDotActive = active;
        hudAnimator?.SetFlag(NOTIFICATION_DOT_ANIM_TRIGGER, active);
    }

    private void UpdateStarsHudValue()
    {
        // Needed only for the first call, when the list has loaded; later calls come from
        // onUpdatedEvent, and removing an absent handler does nothing.
        unlockedCollectionsItemList.onInitializedEvent -= UpdateStarsHudValue;
        starsHudDisplayBox?.Reset().Replace("{x}", unlockedCollectionsItemList.TotalStars);
    }
}
