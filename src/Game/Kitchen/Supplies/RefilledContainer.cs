using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;
using Game.Kitchen.Recipes;
using Game.WorldModel;

namespace Game.Kitchen.Supplies;

/// <summary>The base class of containers that are refilled automatically.</summary>
public abstract class RefilledContainer : Container
{
    private const int PositionAttempts = 10;

    [Setup] protected int maxItems = 10;
    [Setup] protected InteractionList onSpawnItemsEvent = new();
    [Setup] protected Notification? notification;
    [Setup] private RecipeBook recipeBook = null!;

    /// <summary>Items that were added since the scene began, and haven't been taken out yet.</summary>
    protected readonly List<Draggable> generatedItems = [];

    protected int numItemsGenerated;

    private readonly List<Draggable> waitingItems = []; // behind a shut door until the player has opened it
    private List<Surface> surfaces = [];
    private int placedItemCount;

    protected bool IsFull => numItemsGenerated >= maxItems;

    protected override void OnStarted()
    {
        recipeBook.InitializeRecipes();
        // Excludes the surfaces of baskets that were restored in this container.
        surfaces = Object.AllBelow<Surface>(inactiveToo: true).FindAll(surface => surface.FindAbove<Container>() == this);
        if (surfaces.Count == 0) Log.Error($"Random Item Container '{Name}' has no child surface!");
    }

    /// <summary>Lets all waiting items fall into place. Called when the player opens the door.</summary>
    [Operation]
    public void InitializeSpawnedItems()
    {
        // In a basket that can be carried, the items stay where they are.
        if (FindAbove<Draggable>() is null)
            foreach (var item in waitingItems) item.Alive()?.Spawned(forceSetSpawned: true);
        waitingItems.Clear();
    }

    public override void OnObjectRemoved(Draggable draggable)
    {
        base.OnObjectRemoved(draggable);
        var wasFull = IsFull;
        waitingItems.Remove(draggable);
        if (generatedItems.Remove(draggable))
        {
            numItemsGenerated = Math.Max(numItemsGenerated - 1, 0);
            OnGeneratedItemRemoved(wasFull);
        }
        else if (numItemsGenerated > 0) OnOtherItemRemoved();
    }

    protected abstract void OnGeneratedItemRemoved(bool wasFull);

    /// <summary>Called when an item was removed that the player had put in, or that came from a save file.</summary>
    protected abstract void OnOtherItemRemoved();

    /// <summary>Adds these items, until the container is full.</summary>
    protected void AddItems(IEnumerable<string> names)
    {
        foreach (var name in names)
        {
            if (IsFull) return;
            if (recipeBook.inGamePrefabs.Contains(name)) CreateItem(name);
            else Log.Error($"Random Item Container '{Name}' - Item '{name}' not found!");
        }
    }

    private void CreateItem(string name)
    {
        numItemsGenerated++;
        Assets.Instantiate(name, Object.Position).Then(sceneObject =>
        {
            if (!IsDestroyed && surfaces.Count > 0 && sceneObject?.Get<Draggable>() is { } item)
            {
                PlaceRandomlyOn(surfaces[placedItemCount++ % surfaces.Count], item); // one shelf after the other
                return;
            }
            sceneObject?.Destroy();
            numItemsGenerated--;
        });
    }

    /// <summary>Puts an item on a shelf. It is saved with the container, even if the player hasn't opened that yet.</summary>
    private void PlaceRandomlyOn(Surface shelf, Draggable item)
    {
        if (item.Get<Base>() is not { } itemBase) return;
        var x = FindFreeX(shelf, shelf.GetLeftEdge() + itemBase.LeftEdgeOffset, shelf.GetRightEdge() - itemBase.RightEdgeOffset);
        var y = GetRandomBetween(shelf.GetBottomEdge(), shelf.GetTopEdge()) + itemBase.BottomEdgeOffset;
        item.Object.Position = new Vector3(x, y, 0);
        item.SetInitialSurface(shelf);
        generatedItems.Add(item);
        waitingItems.Add(item);
        Covers.Update(item.Object);
        if (!Covers.IsCovered(shelf.Object)) InitializeSpawnedItems();
    }

    /// <summary>Tries several random positions, and returns the one that is farthest from all other items.</summary>
    private static float FindFreeX(Surface shelf, float left, float right)
    {
        var best = GetRandomBetween(left, right);
        var largestDistance = -1f;
        for (var attempt = 0; attempt < PositionAttempts; attempt++)
        {
            var x = GetRandomBetween(left, right);
            var distance = float.PositiveInfinity;
            foreach (var other in shelf.Object.Children) distance = MathF.Min(distance, MathF.Abs(other.Position.X - x));
            if (distance > largestDistance)
            {
                best = x;
                largestDistance = distance;
            }
        }
        return best;
    }

    private static float GetRandomBetween(float low, float high) => low + GameRandom.Shared.NextSingle() * (high - low);
}
