/*
 * Loads a small room in a headless game, changes the room or its save file, loads it again and
 * checks which items are there and where. The constructor runs before each test and returns only
 * when the room is ready, so a test can describe items or read the save file at once. Most tests
 * compare sorted text lines from the describing helpers, and those that need a prepared save go
 * through ChangeSaveFile. Tests that need another place or other content dispose the shared game
 * first and start their own.
 */
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Game.Behaviours.Furniture;
using Game.Characters;
using Game.Places;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Saving;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>Tests a saved room with a table, a shelf, a fridge, a basket and a crate, and items on, in and beside them.</summary>
public sealed class SavedRoomTests : IDisposable
{
    private const string Room = "Serialized_Playroom";

    private readonly HeadlessGame game;

    public SavedRoomTests()
    {
        game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = Room, ContentFolders = [Playroom.GetPath("../Behaviours/playroom")] });
        WaitForRoom();
    }

    /// <summary>
    /// Runs after each test, also after those that have disposed the game themselves, so a second
    /// call must do no harm.
    /// </summary>
    public void Dispose() => game.Dispose();

    [Fact]
    public void A_first_visit_shows_all_items_of_the_initial_state()
    {
        Assert.Equal(
            ["Apple in Basket", "Apple in Fridge", "Apple on Table", "Basket", "Crate", "Cup on Shelf", "Cup on Table", "Fridge", "Shelf",
                "Table"],
            DescribeItems());
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_place_is_unchanged_after_a_restart()
    {
        // Opens the fridge and moves an apple and the basket, so that the saved state differs from
        // the initial one. The waits let each action end before the next.
        game.Play("""
            tap Crate
            wait 2
            tap Fridge/Main/Closed
            wait 0.5
            drag Apple[2] to at 6.5 -1
            wait 1.5
            drag Basket to at 2 -4
            wait 1.5
            """);
        // The lines must be taken before the restart, as they are read from the scene that is then
        // replaced.
        var before = DescribeItemStates();

        game.Restart();
        WaitForRoom();

        Assert.Equal(before, DescribeItemStates());
        // Without this check the test would also pass if the tap had never opened the fridge.
        Assert.Contains(before, line => line.StartsWith("Fridge") && line.EndsWith("open"));
    }

    [Fact]
    public void Saving_twice_writes_the_same_bytes()
    {
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        var first = File.ReadAllBytes(SaveFile);
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        Assert.Equal(first, File.ReadAllBytes(SaveFile));
    }

    [Fact]
    public void Pausing_the_game_while_a_place_loads_neither_saves_nor_stops_loading()
    {
        var saved = File.ReadAllBytes(SaveFile);
        Scenes.Load(Room);
        // Stops in the short phase in which the items have been made but the game logic still
        // counts as loading. A pause earlier or later would test something else.
        game.RunUntil(static () => Scenes.First<GameFabricator>() is { state: GameFabricator.State.Done }
            && Scenes.First<GameLogic>() is { CurrentState: GameLogic.GameState.Loading });
        game.Pause();
        game.Resume();
        Assert.Equal(saved, File.ReadAllBytes(SaveFile));
        WaitForRoom();
        // Ten is the number of items in the initial state, as listed in the first test.
        Assert.Equal(10, DescribeItems().Length);
    }

    [Theory]
    [InlineData(0.5)]
    [InlineData(0.99)]
    public void A_damaged_place_is_reset_without_deleting_other_save_files(double share)
    {
        game.Quit();
        var other = Path.Combine(game.DataFolder, "diy_Mine_gameData");
        File.Copy(SaveFile, other);
        // Keeps only the first part of the file: of 1000 bytes, a share of 0.5 leaves 500 and 0.99
        // leaves 990. The cast rounds down, so at least the last byte is missing.
        File.WriteAllBytes(SaveFile, File.ReadAllBytes(SaveFile)[..(int)(share * new FileInfo(SaveFile).Length)]);

        game.Restart();
        // Restarting has saved the room once more, so that file is damaged as well before the room is loaded.
        File.WriteAllBytes(SaveFile, File.ReadAllBytes(other)[..(int)(share * new FileInfo(other).Length)]);
        // Loads only the scene, since another restart would save the room over the damaged file.
        Scenes.Load(Room);
        WaitForRoom();

        Assert.Equal(10, DescribeItems().Length);
        Assert.True(File.Exists(other));
    }

    /// <summary>
    /// A damaged save file can assign a character to a place that doesn't exist.
    /// If a place has a save file, only its pack is missing at the moment, so the character stays there.
    /// </summary>
    [Theory]
    [InlineData("Serialized_Hole", true)]
    [InlineData("Serialized_Market", false)]
    [InlineData("", false)] // sent home by the player
    public void Only_a_character_assigned_to_a_nonexistent_place_returns_to_its_original_place(string place, bool isPresent)
    {
        game.Dispose();
        using var house = new Playroom("Serialized_Home", Playroom.GameContent);
        house.WaitForRoom();
        var name = Scenes.First<Character>()!.GetName();
        var files = new FileStorage();
        // Only the existence of this file matters here: it sets the market apart from the hole,
        // which has none.
        files.GetPrimaryDataFile("Market").Write([0xC0]);
        files.GetCharacterDataFile().Write(
            GameSerializer.CharacterDataToBytes(new CharacterData { characterToSceneMap = new() { [name] = place } }));

        house.Play("scene Serialized_Home");
        Assert.Equal(isPresent, Scenes.All<Character>().Exists(character => character.GetName() == name));
    }

    [Theory]
    [InlineData("Serialized_Home")]
    [InlineData("Serialized_Cafe")] // where the first character is called
    public void A_bag_saved_in_two_hands_is_only_in_the_first_even_if_the_second_character_is_in_the_bag(string place)
    {
        game.Dispose();
        using var house = new Playroom("Serialized_Home", Playroom.GameContent);
        house.WaitForRoom();
        var bag = new BaseData
        {
            name = "ShoppingBag", refData = new() { id = "bag" }, containerData = new([new() { name = "Pip", y = 1 }]),
        };
        // Both characters get this same hand, so the bag is saved twice under one id. The bag also
        // contains Pip, who would hold the bag that he is in.
        var hand = new SnapPointData { snapPointMap = new() { ["hand_left"] = new() { snappablesData = [bag] } } };
        new FileStorage().GetCharacterDataFile().Write(GameSerializer.CharacterDataToBytes(new CharacterData
        {
            snapPointDataMap = new() { ["Mom"] = hand, ["Pip"] = hand },
            characterToSceneMap = new() { ["Mom"] = "Serialized_Home", ["Pip"] = "Mom" },
        }));

        house.Play($"scene {place}");
        house.WaitForRoom();
        // Calls Mom only where she isn't present yet, and checks again after each second. At home
        // the loop body may not run at all, while in the cafe it brings her in.
        for (var spawner = Scenes.First<CharacterSpawner>()!; !spawner.HasSpawnedCharacter("Mom"); house.Run(1))
            spawner.ShowOrHideCharacter("Mom", dragOnSpawning: false, shouldPlaySpawnAnimation: false);

        house.Play("expect ShoppingBag on Mom, expect Pip on Mom");
    }

    [Fact]
    public void An_empty_place_is_not_saved_while_its_initial_state_is_unreadable()
    {
        game.Dispose();
        var update = Directory.CreateTempSubdirectory("update");
        try
        {
            var initialState = Path.Combine(update.CreateSubdirectory("GameData").FullName, "Playroom_restoreData.bytes");
            File.WriteAllBytes(initialState, [0x94, 0x91]);
            // The update folder comes first in the list, and its initial state is used instead of
            // the playroom's. The game is disposed at the end of the try block, before the folder
            // is deleted.
            using var updatedGame = new HeadlessGame(
                new DollsHouse(),
                new GameOptions { Scene = Room, ContentFolders = [update.FullName, Playroom.GetPath("../Behaviours/playroom")] });
            Playroom.WaitForRoom(updatedGame);
            Assert.Empty(DescribeItems());

            File.Delete(initialState);
            // If the empty room had been saved, it would be loaded again here and the ten items
            // would be missing.
            updatedGame.Restart();
            Playroom.WaitForRoom(updatedGame);
            Assert.Equal(10, DescribeItems().Length);
        }
        finally { update.Delete(recursive: true); }
    }

    [Fact]
    public void Unknown_items_are_not_shown_but_stay_in_the_save_file()
    {
        ChangeSaveFile(static room =>
        {
            // One unknown item is at the start of the list and one at the end, so loading has to
            // continue past the first to show the others.
            room.objects!.Insert(0, new BaseData { name = "Unicorn", x = 1, y = 1 });
            room.objects.Add(new BaseData { name = "Old chair", diyObjectData = new DIYObjectData { type = 12, name = "Throne" } });
        });

        Assert.Equal(10, DescribeItems().Length);
        Assert.Contains(game.Problems, static line => line.Contains("Could not find prefab for: 'Unicorn'"));
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        // Uses the helper only to read what was saved: the action changes nothing, and the same
        // content is written back.
        ChangeSaveFile(static room =>
            Assert.Equal(
                ["Throne", "Unicorn"],
                room.objects!.Select(static item => item.diyObjectData?.name ?? item.name)
                    .Where(static name => name is "Throne" or "Unicorn").Order()));
    }

    [Fact]
    public void New_furniture_from_an_update_appears_in_a_saved_place_with_its_items()
    {
        // RemoveAll looks only at the top level of the list. The cup on the shelf and the apple in
        // the fridge are stored within their furniture and stay, whereas the table has to return
        // together with what was on it.
        var before = DescribeItems();
        // The basket isn't furniture: the player may have taken it to another place, so it isn't replaced.
        ChangeSaveFile(static room => room.objects!.RemoveAll(static item => item.name is "Table" or "Cup" or "Apple" or "Basket"));

        Assert.Equal(
            before.Where(static item =>
                !item.StartsWith("Basket", StringComparison.Ordinal) && !item.EndsWith("Basket", StringComparison.Ordinal)),
            DescribeItems());
    }

    /// <summary>Players couldn't reach a shelf outside the room, nor the items on it.</summary>
    [Fact]
    public void Furniture_saved_outside_the_room_is_moved_back_to_its_edge()
    {
        // The position is far beyond the right edge, and the shelf must end up exactly on that
        // edge.
        ChangeSaveFile(static room => room.objects!.Find(static item => item.name == "Shelf")!.x = 2048);

        Assert.Equal(World.MaxBounds.X, Scenes.All<Base>().Single(static item => item.Name == "Shelf").Object.Position.X);
    }

    [Fact]
    public void An_item_on_a_removed_snap_point_is_put_down_and_can_be_picked_up()
    {
        // Renames the shelf's left snap point in the file to one that the shelf doesn't have. The
        // cup saved there must still appear, but as "Cup" instead of "Cup on Shelf".
        ChangeSaveFile(static room =>
        {
            var points = room.objects!.Find(static item => item.name == "Shelf")!.snapPointData!.snapPointMap!;
            points.Remove("Left", out var left);
            points["FormerHook"] = left!;
        });

        Assert.Equal(
            ["Apple in Basket", "Apple in Fridge", "Apple on Table", "Basket", "Crate", "Cup", "Cup on Table", "Fridge", "Shelf", "Table"],
            DescribeItems());
        // Items behind a door are exempt, as they needn't be within reach while it is closed.
        Assert.All(Scenes.All<Draggable>(), static item => Assert.True(item.CanBePickedUp || item.FindAbove<Door>() is not null));
    }

    [Fact]
    public void A_place_that_does_not_finish_loading_is_loaded_again()
    {
        // The setting has to be 0 before and after, so that a later loading failure can be handled
        // in the same way.
        Assert.Equal(0, Settings.GetInt(GameFabricator.HAS_RESET));
        Scenes.Load(Room);
        game.RunUntil(() => Scenes.First<GameFabricator>() is { state: GameFabricator.State.FabricatingScene });
        // As if something in the room could never be loaded.
        Scenes.First<GameFabricator>()!.StopAllRoutines();
        // Gives the game time to notice that loading has stalled and to start again by itself.
        game.Run(25);
        WaitForRoom();
        Assert.Equal(10, DescribeItems().Length);
        Assert.Equal(0, Settings.GetInt(GameFabricator.HAS_RESET));
    }

    /// <summary>Changes the save file and loads the room again.</summary>
    private void ChangeSaveFile(Action<GameData> change)
    {
        // The change is written inside the callback, where the record is available, and the scene
        // is loaded afterwards. A restart instead of Scenes.Load would first save the current room
        // over the change.
        var file = Assets.Get<FileStorage>("Files").GetPrimaryDataFile("Playroom");
        file.ReadRecord<GameData>(room =>
        {
            change(room!);
            file.Write(SaveFormat.ToBytes(room));
        });
        Scenes.Load(Room);
        WaitForRoom();
    }

    private string SaveFile => Path.Combine(game.DataFolder, "Playroom_gameData");

    private void WaitForRoom() => Playroom.WaitForRoom(game);

    /// <summary>Returns the name of each item and where it is, such as "Apple in Basket".</summary>
    private static string[] DescribeItems() =>
        [.. Scenes.All<Base>(inactiveToo: true).Select(static item => item.Object.Name + DescribeHolder(item)).Order()];

    /// <summary>Returns the name, id and position of each item, where it is, and whether it is open.</summary>
    private static string[] DescribeItemStates() => [.. Scenes.All<Base>(inactiveToo: true).Select(DescribeState).Order()];

    private static string DescribeState(Base item)
    {
        // Three decimals hide tiny rounding differences between saving and loading, while the id
        // shows whether it is still the same item.
        var position = item.Object.Position;
        var state = $"{item.Object.Name} {item.Get<Serialized>()!.GetID()} {position.X:F3} {position.Y:F3}{DescribeHolder(item)}";
        return item.Get<Door>() is { IsOpen: true } ? $"{state} open" : state;
    }

    private static string DescribeHolder(Base item)
    {
        // The snap point is checked first, then a container, then whatever else is above in the
        // hierarchy, so the most specific holder wins. A cup on a hook of the shelf gives " on
        // Shelf", an apple in the basket " in Basket", and a table standing in the room nothing.
        if (item.Get<Snappable>()?.CurrentSnapPoint is { } point) return $" on {point.GetParentBase()!.Object.Name}";
        // The search starts at the parent, so that a basket, itself a container, isn't reported as
        // being in itself.
        if (item.Object.Parent?.FindAbove<Container>() is { } container) return $" in {container.Object.Name}";
        return item.Object.Parent?.FindAbove<Base>() is { } below ? $" on {below.Object.Name}" : "";
    }
}
