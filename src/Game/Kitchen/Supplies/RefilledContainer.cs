using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;
using Game.Kitchen.Recipes;
using Game.WorldModel;

namespace Game.Kitchen.Supplies;

/// <summary>What all containers have in common that fill up again by themselves.</summary>
public abstract class RefilledContainer : Container
{
    private const int Attempts = 10;

    [Setup] protected int maxItems = 10;
    [Setup] protected InteractionList onSpawnItemsEvent = new();
    [Setup] protected Notification? notification;
    [Setup] private RecipeBook recipeBook = null!;

    /// <summary>What came by itself since the scene began and hasn't been taken out yet.</summary>
    protected readonly List<Draggable> generatedItems = [];

    protected int numItemsGenerated;

    private readonly List<Draggable> waitingItems = []; // nobody has seen them come yet
    private List<Surface> surfaces = [];
    private int itemsMade;

    protected bool IsFull => numItemsGenerated >= maxItems;

    protected override void OnStarted()
    {
        recipeBook.InitializeRecipes();
        // A basket that a save has put in here by now has surfaces of its own.
        surfaces = Object.AllBelow<Surface>(inactiveToo: true).FindAll(surface => surface.FindAbove<Container>() == this);
        if (surfaces.Count == 0) Log.Error($"Random Item Container '{Name}' has no child surface!");
    }

    /// <summary>Lets everything new that still waits behind a door fall into place.</summary>
    [Operation]
    public void InitializeSpawnedItems()
    {
        // Somebody may carry a basket off while things still fall in it: there they just lie.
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

    /// <summary>It was put in by hand, or came out of a save.</summary>
    protected abstract void OnOtherItemRemoved();

    /// <summary>Lets things come until all of these are there or nothing more fits in.</summary>
    protected void Make(IEnumerable<string> names)
    {
        foreach (var name in names)
        {
            if (IsFull) return;
            if (recipeBook.inGamePrefabs.Contains(name)) Make(name);
            else Log.Error($"Random Item Container '{Name}' - Item '{name}' not found!");
        }
    }

    private void Make(string name)
    {
        numItemsGenerated++;
        Assets.Instantiate(name, Object.Position).Then(thing =>
        {
            if (!IsGone && surfaces.Count > 0 && thing?.Get<Draggable>() is { } item)
            {
                PutAnywhereOn(surfaces[itemsMade++ % surfaces.Count], item); // one shelf after another
                return;
            }
            thing?.Destroy();
            numItemsGenerated--;
        });
    }

    /// <summary>From now on it is saved with the container, whether somebody has opened that or not.</summary>
    private void PutAnywhereOn(Surface shelf, Draggable item)
    {
        if (item.Get<Base>() is not { } its) return;
        var x = FindRoom(shelf, shelf.GetLeftEdge() + its.LeftEdgeOffset, shelf.GetRightEdge() - its.RightEdgeOffset);
        var y = Between(shelf.GetBottomEdge(), shelf.GetTopEdge()) + its.BottomEdgeOffset;
        item.Object.Position = new Vector3(x, y, 0);
        item.Object.SetParent(shelf.Object);
        item.LieOn(shelf);
        item.ReturnTo(this);
        TakeIn(item, shelf);
        generatedItems.Add(item);
        waitingItems.Add(item);
        Covers.Update(item.Object);
        if (!Covers.AreShutOver(shelf.Object)) InitializeSpawnedItems();
    }

    /// <summary>Of some places by chance the one that is farthest from all that lies there already.</summary>
    private static float FindRoom(Surface shelf, float left, float right)
    {
        var (best, most) = (Between(left, right), -1f);
        for (var attempt = 0; attempt < Attempts; attempt++)
        {
            var (x, room) = (Between(left, right), float.PositiveInfinity);
            foreach (var other in shelf.Object.Children) room = MathF.Min(room, MathF.Abs(other.Position.X - x));
            if (room > most) (best, most) = (x, room);
        }
        return best;
    }

    private static float Between(float low, float high) => low + Chance.Dice.NextSingle() * (high - low);
}
