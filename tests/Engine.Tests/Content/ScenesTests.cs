/*
 * Checks scenes and room files from JSON text to finished objects or items. The constructor writes
 * templates that the tests share, and each test adds its own scene or room file. Scenes load in
 * the background and go through the Build helper, while rooms are read directly.
 */
using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

public sealed class ScenesTests : IDisposable
{
    private readonly ContentFiles files = new();

    /// <summary>
    /// "play" refers to #Table without having one, so the reference can be resolved only within a
    /// scene that adds a table.
    /// </summary>
    public ScenesTests() => files.WithPicture("shelf", 400, 200).With("templates/test.json", """
        {
          "play": { "#Camera": { "at": [0, 0, -10] }, "#Rules": { "Teapot": { "label": "$key", "saucer": "#Table" } } },
          "Shelf": { "picture": "shelf", "#Peg": { "at": [-1, 0.5] } },
          "Cup": {}
        }
        """);

    public void Dispose() => files.Dispose();

    [Fact]
    public void A_scene_extends_a_template_whose_references_find_objects_of_the_scene()
    {
        files.With("scenes/Home.json", """{ "extends": "play", "#Camera": { "at": [3, 0, -10] }, "#Table": { "extends": "Shelf" } }""");

        var scene = Build("Home").Result!;

        // The objects of the extended template come first, in their order there, and the scene's
        // own follow. The scene's #Camera changes the inherited one and adds no second camera.
        Assert.Equal(["Camera", "Rules", "Table"], scene.Children.Select(thing => thing.Name));
        Assert.Equal(3, scene.Child("Camera")!.Position.X);
        Assert.Same(scene.Child("Table"), scene.Child("Rules")!.Get<Teapot>()!.Saucer);
        Assert.Equal("Rules", scene.Child("Rules")!.Get<Teapot>()!.Label);
        Assert.Equal(0, new SceneSource().IndexOf("Home"));
        Assert.Empty(files.Errors);
    }

    [Theory]
    [InlineData("Moon", "There is no scene \"Moon\"")]
    [InlineData("Broken", "Broken.json:3: ")]
    public void Loading_a_missing_or_damaged_scene_fails(string name, string problem)
    {
        files.With("scenes/Broken.json", "{\n  \"#Camera\": {},\n  \"#Table\" {}\n}");

        Assert.Contains(problem, Build(name).Failure!.Message);
    }

    [Fact]
    public void A_room_file_lists_items_with_their_positions_and_contents()
    {
        files.With("rooms/Home.json", """
            [
              { "is": "Shelf", "at": [10, -2], "open": true, "holds": [{ "is": "Cup", "spot": [300, 100] }, "Cup"], "points": { "Peg": "Cup" } },
              { "is": "Spaceship", "at": [0, 0] },
              { "is": "Cup", "at": [1, 2, 3] }
            ]
            """);

        var items = Room.Read("Home")!.Items;

        // The unknown template is left out, but the path of the next item keeps its index 2 from
        // the file.
        Assert.Equal(["0 Shelf <10, -2, 0>", "2 Cup <1, 2, 3>"], items.Select(Describe));
        Assert.Equal((true, null), (items[0].IsOpen, items[1].IsOpen));
        // The spot (300, 100) on the 400 by 200 shelf is 1 right and 1 up from (10, -2). The bare
        // "Cup" has no spot and gets the position of the shelf.
        Assert.Equal(["0/holds/0 Cup <11, -1, 0>", "0/holds/1 Cup <10, -2, 0>"], items[0].Holds.Select(Describe));
        // The peg's own place (-1, 0.5) is added to the shelf's (10, -2).
        Assert.Equal("0/points/Peg Cup <9, -1.5, 0>", Describe(items[0].Points["Peg"]));
        Assert.Equal("rooms/Home.json:3: There is no template \"Spaceship\"", Assert.Single(files.Errors));
    }

    [Fact]
    public void Reading_an_incomplete_room_file_fails()
    {
        files.With("rooms/Home.json", """[{ "is": "Cup", "at": [0, 0] }, { "is": """);

        Assert.Throws<ContentException>(() => Room.Read("Home"));
    }

    private static string Describe(RoomItem item) => $"{item.Path} {item.Template} {item.Position}";

    private static Load<SceneObject> Build(string name)
    {
        // Waiting finishes the background work and Deliver hands over its outcome, so Result or
        // Failure can be read only after both calls.
        var load = new SceneSource().Build(name);
        Loads.WaitForAll();
        Loads.Deliver();
        return load;
    }
}
