/*
 * Checks searches for components and children in a small tree whose middle object is hidden. Each
 * test gets a fresh tree from the constructor, with one Toy on each of the four objects, so a
 * result can be compared as a list of names. Hiding Box also makes Doll inactive, which separates
 * the searches that skip inactive objects from those that don't.
 */
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class SearchTests : IDisposable
{
    /// <summary>
    /// Field initialisers run from top to bottom, so the game exists before Shelf is created.
    /// </summary>
    private readonly HeadlessGame game = new();
    private readonly SceneObject shelf = new("Shelf");
    private readonly SceneObject box;
    private readonly SceneObject doll;

    public SearchTests()
    {
        // Shelf > Box (hidden) > Doll, and Shelf > Cup
        box = new SceneObject("Box", shelf) { Active = false };
        doll = new SceneObject("Doll", box);
        foreach (var thing in new[] { shelf, box, doll, new SceneObject("Cup", shelf) }) thing.Add<Toy>();
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void Components_on_inactive_objects_are_found_only_on_request()
    {
        Assert.Equal(["Shelf", "Cup"], Names(shelf.AllBelow<Toy>()));
        Assert.Equal(["Shelf", "Box", "Doll", "Cup"], Names(shelf.AllBelow<Toy>(inactiveToo: true)));
        Assert.Equal(["Shelf", "Cup"], Names(Scenes.All<Toy>()));
        Assert.Equal(["Shelf", "Box", "Doll", "Cup"], Names(Scenes.All<Toy>(inactiveToo: true)));
        // An upward search starts at the object itself and passes over inactive ones instead of
        // stopping there, so it still reaches Shelf.
        Assert.Equal(["Shelf"], Names(doll.AllAbove<Toy>()));
        Assert.Equal(["Doll", "Box", "Shelf"], Names(doll.AllAbove<Toy>(inactiveToo: true)));
        Assert.Null(box.FindBelow<Toy>());
        Assert.Equal("Box", box.FindBelow<Toy>(inactiveToo: true)?.Name);

        box.Active = true;
        Assert.Equal(["Shelf", "Box", "Doll", "Cup"], Names(Scenes.All<Toy>()));
    }

    [Fact]
    public void An_upward_search_returns_the_nearest_component()
    {
        var shoe = new SceneObject("Shoe", doll);
        // Doll is inactive below the hidden Box, yet it is found without a request: FindAbove,
        // unlike AllAbove, doesn't skip inactive objects.
        Assert.Equal("Doll", shoe.FindAbove<Toy>()?.Name);
        doll.Get<Toy>()!.Destroy();
        Assert.Equal("Doll", shoe.FindAbove<Toy>()?.Name); // a destroyed component exists until the frame ends
        game.RunFrame();
        Assert.Equal("Box", shoe.FindAbove<Toy>()?.Name);
    }

    [Fact]
    public void Children_can_be_found_by_path_and_reordered()
    {
        Assert.Same(doll, shelf.Child("Box/Doll"));
        // A single name matches direct children only, so a grandchild needs its full path.
        Assert.Null(shelf.Child("Doll"));

        shelf.Child("Cup")!.SiblingIndex = 0;
        Assert.Equal(["Cup", "Box"], shelf.Children.Select(child => child.Name));
        box.SiblingIndex = 9; // too large an index means the last place
        Assert.Equal((0, 1), (shelf.Child("Cup")!.SiblingIndex, box.SiblingIndex));
    }

    private static IEnumerable<string> Names(IEnumerable<Toy> toys) => toys.Select(toy => toy.Name);

    private sealed class Toy : Component;
}
