/*
 * Drives a kitchen with random presses, drags and taps, and collects what goes wrong instead of
 * stopping at the first failure. Cook makes the moves and ends with CheckFood; Restart does the
 * same check on the reloaded room. Most actions end in Carry or Tap, which move the camera and
 * then play the finger's part frame by frame. CheckUsedIngredients listens to the recipe book
 * meanwhile, and Arrive must connect it again after each restart. The caller reads Failures and
 * DishCount at the end.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Game.App.Cameras;
using Game.App.Screens;
using Game.Behaviours.Furniture;
using Game.Behaviours.Supplies;
using Game.Characters;
using Game.Kitchen.Cooking;
using Game.Kitchen.Meals;
using Game.Kitchen.Recipes;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Kitchen;

/// <summary>
/// Combines random food, takes it away again, feeds it to random characters, and never waits until a dish is ready.
/// </summary>
internal sealed class RandomCook : IDisposable
{
    private readonly HeadlessGame game;
    private readonly Random random;
    private readonly List<string> failures = [];
    /// <summary>
    /// Ingredients already credited to a dish. They can still be in the scene, being destroyed,
    /// when the next dish is made.
    /// </summary>
    private readonly HashSet<Ingredient> usedUp = [];
    private RecipeBook? book;

    public RandomCook(string kitchen, string content, int seed)
    {
        game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = kitchen, ContentFolders = [content] });
        random = new Random(seed);
        Arrive();
    }

    /// <summary>
    /// Builds a new list on each read: what was noted here first, then the game's own problems.
    /// </summary>
    public IReadOnlyList<string> Failures => [.. failures, .. game.Problems];

    /// <summary>The number of dishes made.</summary>
    public int DishCount { get; private set; }

    public void Dispose() => game.Dispose();

    public void Cook(int moves)
    {
        for (var i = 0; i < moves; i++)
        {
            // Six of the thirteen values follow a recipe, since purely random moves would seldom
            // make a dish; the others have one value each.
            switch (random.Next(13))
            {
                case < 6:
                    FollowRecipe();
                    break;
                case 6:
                    // The two picks are independent, so the food may be dropped on itself.
                    Carry(PickFood(), PickFood()?.Position.Flat());
                    break;
                case 7:
                    Carry(PickFood(), PickRandom(Scenes.All<Mouth>())?.Object.Position.Flat());
                    break;
                case 8:
                    var item = PickRandom(Scenes.All<Draggable>())?.Object;
                    // A point up to 7 to the side of the camera's middle and up to 4 above or
                    // below it.
                    var place = new Vector2(random.NextSingle() * 14 - 7, random.NextSingle() * 8 - 4);
                    Carry(item, place + Camera.Main!.Object.Position.Flat());
                    break;
                case 9:
                    Tap(PickFood());
                    break;
                case 10:
                    Tap(PickRandom(Scenes.All<Door>())?.Object);
                    break;
                case 11:
                    Tap(PickRandom(Scenes.All<Generator>())?.Object);
                    break;
                default:
                    Tap(PickRandom(Scenes.All<CookingRange>())?.FindAbove<Base>()?.Object);
                    break;
            }
            // A dialog opened by a tap would otherwise stay in the way of the next move.
            foreach (var dialog in Scenes.All<IDialog>().FindAll(static dialog => dialog.IsOpen)) dialog.Close();
            // One pause in five lasts up to 4 seconds, the others up to 0.6, so moves often
            // interrupt cooking and falling.
            game.Run(random.NextSingle() * (random.Next(5) == 0 ? 4 : 0.6f));
        }
        CheckFood();
    }

    public void Restart()
    {
        game.Restart();
        Arrive();
        CheckFood();
    }

    /// <summary>Puts the ingredients of a recipe on one another, or into something that can cook them.</summary>
    private void FollowRecipe()
    {
        var here = Scenes.All<Ingredient>().FindAll(static ingredient => ingredient.Character is null);
        // The entries are looked up one by one, so a recipe that needs the same thing twice passes
        // with a single item. The second Find below then returns null and Carry does nothing.
        if (PickRandom(book!.recipeTable.Where(recipe => recipe.neededIngredients.TrueForAll(entry => Find(entry) is not null))
            .ToList()) is not { } recipe)
            return;
        // Goes from the matching cooking range up to the object that holds it, because that is
        // what has the door and the vessel.
        var cooker = PickRandom(Scenes.All<CookingRange>()
            .FindAll(range => recipe.tags.Contains(range.RangeTag)))?.FindAbove<Base>()?.Object;
        // Recipes with the snappable tag are put together by hand like untagged ones, so they need
        // no cooker.
        if (recipe.isTagged && !recipe.tags.Contains(RecipeTuple.SNAPPABLE_TAG))
        {
            if (cooker is null) return;
            if (cooker.Get<Door>() is { IsOpen: false }) Tap(cooker);
            // Find picks again for each entry, because an earlier ingredient may be gone by now.
            // Without a vessel in the cooker the place is null and nothing is carried.
            foreach (var entry in recipe.neededIngredients)
                Carry(Find(entry)?.Object, cooker.AllBelow<Surface>().Find(static surface => surface.IsVessel)?.Collider.Bounds.Center);
            Tap(cooker);
        }
        else if (recipe.neededIngredients.Count == 1) Tap(Find(recipe.neededIngredients[0])?.Object);
        else if (Find(recipe.neededIngredients[0]) is { } first)
            Carry(first.Object, Find(recipe.neededIngredients[1], first)?.Object.Position.Flat());

        // An entry is either an ingredient's name or # followed by its type, so #X fits any
        // ingredient of type X. The list was made before the moves, hence the check for destroyed
        // items. With near given, that item itself is left out.
        Ingredient? Find(string entry, Ingredient? near = null)
        {
            var fitting = here.FindAll(ingredient =>
                !ingredient.IsDestroyed && ingredient != near
                    && (ingredient.ingredientName == entry || $"#{ingredient.ingredientType}" == entry));
            return near is null
                ? PickRandom(fitting)
                : fitting.MinBy(ingredient => Vector2.Distance(ingredient.Object.Position.Flat(), near.Object.Position.Flat()));
        }
    }

    private void Arrive()
    {
        // The room must be ready before the doors are opened, and the book is fetched anew because
        // Restart comes here too.
        Playroom.WaitForRoom(game);
        book = Assets.Get<RecipeBook>("Recipes");
        book.onValidProductCreated += CheckUsedIngredients;
        OpenEverything();
        game.Run(0.5);
    }

    /// <summary>Checks that a dish has used up as many ingredients as its recipe needs.</summary>
    private void CheckUsedIngredients(RecipeTuple recipe, SceneObject first)
    {
        DishCount++;
        // The list must be made now: a lazy query would run after usedUp has grown and find
        // nothing. Inactive ingredients are included.
        var used = FindAll<Ingredient>().Where(ingredient => ingredient.IsBeingDestroyed && !usedUp.Contains(ingredient)).ToList();
        usedUp.UnionWith(used);
        // Only too few is a failure. With two entries to destroy and one ingredient newly being
        // destroyed, the dish is reported.
        if (used.Count < recipe.destroyIngredients.Count)
            failures.Add($"{first.Name} was made of {used.Count} items, but needs {string.Join(", ", recipe.destroyIngredients)}");
    }

    private void Carry(SceneObject? item, Vector2? place)
    {
        // Callers pass on the results of their picks unchecked; a missing or destroyed item, or no
        // place, means no move.
        if (item is not { IsDestroyed: false } || place is not { } to) return;
        // Moves the camera as near to the place as possible while the item is still visible.
        MoveCameraTo(float.Clamp(to.X, item.Position.X - 8, item.Position.X + 8));
        if (item.Get<Box>() is not { } box) return;
        game.Press(Camera.Main!.WorldToScreen(box.Bounds.Center));
        game.Run(0.1 + random.NextSingle() * 0.2);
        // Read again after the press, since the item may have moved while it was held.
        var from = box.Bounds.Center;
        var held = (Draggable?)null;
        for (var step = 1; step <= 6; step++)
        {
            // The view is read at each step because the camera can move during a drag. The target
            // is kept 0.1 inside its edges, so the finger stays on the screen.
            var view = Camera.Main.View;
            game.MoveTo(Camera.Main.WorldToScreen(Vector2.Clamp(
                Vector2.Lerp(from, to, step / 6f), view.Min + new Vector2(0.1f), view.Max - new Vector2(0.1f))));
            game.RunFrame();
            // Looks at what was held after the previous step, so the first step checks nothing.
            // Liquids are exempt.
            if (held is not null && (held.IsDestroyed || !held.CanBeDragged) && held.Get<Liquid>() is null)
                failures.Add($"{held.Name} was taken away from the finger: it is {(held.IsDestroyed ? "gone" : held.CurrentState)}");
            // Searched for in the scene, because the finger may have caught something other than
            // the item.
            held = Scenes.All<Draggable>().Find(static ingredient => ingredient.IsBeingDragged);
        }
        game.Release();
        game.RunFrame();
    }

    private void Tap(SceneObject? item)
    {
        if (item is not { IsDestroyed: false } || item.FindBelow<Collider>() is not { } body) return;
        MoveCameraTo(item.Position.X);
        // Presses somewhere in the middle 60 % of the body: with an edge at 2 and a size of 5,
        // between 3 and 6.
        game.Press(Camera.Main!.WorldToScreen(
            body.Bounds.Min + body.Bounds.Size * new Vector2(0.2f + random.NextSingle() * 0.6f, 0.2f + random.NextSingle() * 0.6f)));
        // Shorter than the shortest hold in Carry, 0.1.
        game.Run(0.07);
        game.Release();
        game.RunFrame();
    }

    private void MoveCameraTo(float x)
    {
        Camera.Main!.Object.Position = Camera.Main.Object.Position with { X = x };
        // Setting the position directly can leave the allowed range, so it's limited before the
        // next frame. The camera may therefore stop short of x.
        Camera.Main.Get<Pan>()!.ClampCameraPosition();
        game.RunFrame();
    }

    /// <summary>Waits until everything is at rest, opens every door, and checks that all food lies somewhere.</summary>
    private void CheckFood()
    {
        game.Run(8);
        OpenEverything();
        // Opened doors can set food in motion again, so it gets more time to settle.
        game.Run(6);
        // Inactive objects have to be included, or hidden food could never be reported.
        foreach (var food in FindAll<Ingredient>().Where(static ingredient => ingredient.Character is null && !ingredient.IsDestroyed))
        {
            if (!food.Object.IsActive) failures.Add($"{food.Path} is hidden");
            else if (food.Get<Draggable>() is { } item && !IsAtRest(item))
                failures.Add($"{food.Path} hangs in the air at {food.Object.Position}: it is {item.CurrentState}");
        }
    }

    private static void OpenEverything()
    {
        foreach (var door in Scenes.All<Door>())
            if (!door.IsOpen) door.Open();
    }

    private static bool IsAtRest(Draggable item)
    {
        // Being stable isn't enough: the item must also be snapped to something, or lie within a
        // surface that still exists.
        if (item.CurrentState != Draggable.State.Stable) return false;
        if (item.Get<Snappable>() is { IsSnapped: true }) return true;
        return item.LandedSurface.Alive() is { } ground && item.IsInSurface(ground);
    }

    private SceneObject? PickFood() =>
        PickRandom(Scenes.All<Ingredient>().FindAll(static ingredient => ingredient.Character is null))?.Object;

    /// <summary>
    /// Returns null for an empty list, without drawing a random number.
    /// </summary>
    private T? PickRandom<T>(List<T> items) where T : class => items.Count == 0 ? null : items[random.Next(items.Count)];

    private static IEnumerable<T> FindAll<T>() where T : class =>
        Scenes.Active.Roots.SelectMany(static root => root.AllBelow<T>(inactiveToo: true));
}
