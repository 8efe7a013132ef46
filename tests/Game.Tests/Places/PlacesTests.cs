using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.Characters;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>Plays every place of the game and its packs like a child who tries everything.</summary>
public sealed class PlacesTests
{
    /// <summary>The scene in which players build their own. There is nothing to touch at first.</summary>
    private const string Bare = "Serialized_DIY_Scene";

    public static TheoryData<string> All =>
    [
        .. Content.SelectMany(static folder => Directory.GetFiles(Path.Combine(folder, "scenes"), "Serialized_*.json"))
            .Select(file => Path.GetFileNameWithoutExtension(file)).Where(static place => place != Bare).Order(StringComparer.Ordinal)
    ];

    private static string[] Content => [Playroom.GameContent, .. BuiltInContent.Packs];

    [Theory]
    [MemberData(nameof(All))]
    public void Every_item_in_a_place_reacts_to_taps_and_can_be_carried(string place)
    {
        using var tester = new PlaceTester(place, Content);
        tester.OpenEverything();
        tester.TapEverything();
        tester.CarryEverything();
        Assert.True(tester.Failures.Count == 0, string.Join("\n", tester.Failures));
        // An item missing in the saved place would be taken for a new one.
        Assert.Empty(RoomPacker.PackAdditions(Room.Read(place)!, Scenes.First<GameSerializer>()!.CompileGameData(), [])
            .Select(static record => record.name));
    }

    [Theory]
    [MemberData(nameof(All))]
    public void Items_dropped_anywhere_in_a_place_stay_reachable(string place)
    {
        RandomGames.Play(few: 1, many: 50, seed =>
        {
            using var tester = new PlaceTester(place, Content);
            tester.OpenEverything();
            tester.DropThingsAnywhere(80, seed);
            Assert.True(tester.Failures.Count == 0, $"Game {seed}:\n{string.Join('\n', tester.Failures)}");
        });
    }

    [Fact]
    public void New_furniture_does_not_duplicate_a_character_that_already_has_a_home()
    {
        using var home = new Playroom("Serialized_Bathroom", Content);
        var room = Room.Read("Serialized_Bathroom")!;
        var saved = RoomPacker.Pack(room);
        var ids = saved.objects!.Select(static record => record.refData?.id).ToHashSet();
        saved.objects!.RemoveAll(static record => record.name == "Bathtub");
        var additions = RoomPacker.PackAdditions(room, saved, ["Leo"]);
        Assert.Equal(["Bathtub", "DuckMum", "Duckling", "Duckling", "ToyBoat"], additions.Select(static record => record.name));
        Assert.DoesNotContain(additions, record => ids.Contains(record.refData?.id));
    }

    /// <summary>A character that lives in two places disappears from one of them when the player visits the other.</summary>
    [Fact]
    public void No_character_lives_in_two_places()
    {
        using var game = OpenContent();

        var people = Everything().Where(static thing => Assets.Get<SceneObject>(thing.Template).Get<Character>() is not null);

        Assert.Empty(people.GroupBy(static person => person.Template).Where(static homes => homes.Count() > 1)
            .Select(static homes => homes.Key));
    }

    /// <summary>Content can put any item on a hook or a plate, even one that the player could take off but not put back.</summary>
    [Fact]
    public void Every_attached_item_fits_the_snap_point_that_holds_the_item()
    {
        using var game = OpenContent();

        Assert.Empty(Everything().SelectMany(static thing =>
            thing.Points.Where(point => !Fits(point.Value.Template, thing.Template, point.Key))
                .Select(point => $"{point.Value.Template} on {thing.Template}/{point.Key}")).Distinct());

        static bool Fits(string thing, string holder, string point) =>
            Assets.Get<SceneObject>(holder).AllBelow<SnapPoint>(inactiveToo: true)
                .Find(found => found.Object.Name == point) is { Channel: { } channel }
                && Assets.Get<SceneObject>(thing).Get<Snappable>()!.Channels.Contains(channel);
    }

    /// <summary>
    /// By the river, a rod is ready for Finn's hand. If he was elsewhere before, he already holds the one that he got there.
    /// </summary>
    [Fact]
    public void An_item_meant_for_a_hand_that_is_already_full_is_put_within_reach()
    {
        const string River = "Serialized_DIY_Picnic_Scene";
        using var river = new Playroom(River, Content);
        river.WaitForRoom();
        river.Quit();
        File.Delete(DataFolder.Resolve("DIY_Picnic_Scene_gameData")); // as if Finn had got his rod elsewhere
        Scenes.Load(River);
        river.RunFrame();
        river.WaitForRoom();

        var rods = Scenes.All<Snappable>().FindAll(static thing => thing.Name == "FishingRod");
        Assert.Equal(["Finn", null], rods.Select(static rod => rod.FindAbove<Character>()?.GetName()).OrderDescending());
        Assert.All(rods, static rod => Assert.InRange(rod.Object.Position.Y, World.MinBounds.Y, World.MaxBounds.Y));
    }

    [Fact]
    public void A_helmet_can_be_taken_off_a_character_sitting_on_the_throne()
    {
        using var tower = new Playroom("Serialized_DIY_House_Tower", Content);
        tower.WaitForRoom();
        tower.Play("""
            drag KnightHelmet to Smilla/head, expect KnightHelmet on Smilla, wait 0.5
            drag KnightHelmet to -8 -4.6, expect KnightHelmet on Floor
            """);
    }

    private static HeadlessGame OpenContent() => new(new DollsHouse(), new GameOptions { Scene = "MainMenu", ContentFolders = Content });

    /// <summary>Returns all items of all rooms, with everything in and on them.</summary>
    private static IEnumerable<RoomThing> Everything()
    {
        return Room.Names.SelectMany(static name => Room.Read(name)!.Things).SelectMany(WithAllOnIt);

        static IEnumerable<RoomThing> WithAllOnIt(RoomThing thing) =>
            thing.Holds.Concat(thing.Points.Values).SelectMany(WithAllOnIt).Prepend(thing);
    }
}
