/*
 * Checks that saves survive when a content pack disappears, returns or arrives during play. The
 * constructor writes a small pack with a "Martian" item to a temporary folder, and some tests add
 * a character named Zorp. Visit starts a game with a chosen list of content folders, acts, and
 * quits; successive visits in a test share one data folder, so each sees what the previous one
 * saved. Other tests cover a faulty piece of clothing and an item whose saving throws an
 * exception.
 */
using System.Numerics;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Game.Characters;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.Formats;
using Game.WorldModel.Snapping;

namespace Game.Tests.Places;

/// <summary>Tests that items from missing packs are kept, and that an item that can't be saved doesn't affect others.</summary>
public sealed class PackTests : IDisposable
{
    private static readonly string PlayroomContent = Playroom.GetPath("../Behaviours/playroom");

    /// <summary>
    /// xUnit creates a new instance for each test case, so packs and saves are never shared between
    /// tests.
    /// </summary>
    private readonly string folder = Directory.CreateTempSubdirectory("pack").FullName;

    public PackTests()
    {
        Directory.CreateDirectory(Path.Combine(folder, "pack", "templates"));
        File.WriteAllText(
            Path.Combine(Pack, "templates", "pack.json"), """{ "Martian": { "extends": "movable", "Box": { "size": [0.5, 0.5] } } }""");
    }

    private string Pack => Path.Combine(folder, "pack");

    public void Dispose() => Directory.Delete(folder, true);

    /// <summary>One item is in a hand, one on a hook, one on the floor, and one in a basket that is moved meanwhile.</summary>
    [Fact]
    public void Items_of_a_missing_pack_return_to_their_positions_once_the_pack_is_back()
    {
        string[] withoutPack = [Playroom.GetPath("../Characters/party"), Playroom.GameContent];
        string[] withPack = [.. withoutPack, Pack];
        // In alphabetical order, because FindHoldersOfMartians sorts its result.
        string[] holders = ["Ann", "Floor", "HookRail", "PicnicBasket"];
        Visit(withPack, static () =>
        {
            var ann = Put("Ann", -6, -4);
            var rail = Put("HookRail", 0, 1);
            Put("PicnicBasket", 4, -4);
            // This one stays on the floor. The next one starts on the floor too, and the walk
            // below drags it over the basket at x = 4.
            Put("Martian", -2, -4);
            Put("Martian", 2, -4);
            ann.AllBelow<HoldPoint>()[0].Snap(Put("Martian", -6, 0).Get<Snappable>());
            rail.AllBelow<SnapPoint>()[0].Snap(Put("Martian", 0, 0).Get<Snappable>());
        }, "drag Martian[2] to at 4 -2.5");
        // First makes sure that all four places are restored while the pack is still there.
        Visit(withPack, () => Assert.Equal(holders, FindHoldersOfMartians()));
        // Moving the basket saves it with a new position while its Martian is unknown, and the
        // Martian must still belong to it later.
        Visit(withoutPack, static () => Assert.Empty(FindHoldersOfMartians()), "drag PicnicBasket to at 2 -4.5");
        // A second visit without the pack shows that the unknown items are also kept when a save
        // that already contains them is saved again.
        Visit(withoutPack, static () => Assert.Empty(FindHoldersOfMartians()));
        // The first visit brings the items back, and the second shows that they are then saved
        // normally, neither lost nor doubled.
        for (var visit = 0; visit < 2; visit++) Visit(withPack, () => Assert.Equal(holders, FindHoldersOfMartians()));
    }

    [Fact]
    public void An_item_of_a_pack_added_during_play_is_kept_after_a_visit_to_another_place()
    {
        using var game = Start([PlayroomContent], "Serialized_Playroom");
        var load = Assets.AddPack(Pack);
        // The template can't be copied before the pack has been loaded.
        game.RunUntil(() => load.IsDone);
        Put("Martian", 3, -3);
        game.Run(2);
        Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        foreach (var place in new[] { "Serialized_Hall", "Serialized_Playroom" })
        {
            game.Play($"scene {place}");
            Playroom.WaitForRoom(game);
        }
        // Exactly one: the Martian was neither dropped nor restored twice.
        Assert.Single(FindHoldersOfMartians());
    }

    /// <summary>Only characters that have left their bags are removed from them.</summary>
    [Fact]
    public void A_character_of_a_missing_pack_is_still_in_its_bag_after_the_pack_was_installed_during_a_visit()
    {
        File.WriteAllText(Path.Combine(Pack, "templates", "people.json"), """{ "Zorp": { "extends": "Baby" } }""");
        string[] withoutPack = [Playroom.GetPath("../Characters/party"), Playroom.GameContent];
        Visit([.. withoutPack, Pack], static () =>
        {
            Put("ShoppingBag", 4, -4);
            // Starts beside the bag and is dragged into it by the walk, since the bag is at x = 4.
            Put("Zorp", 0, -4);
        }, "drag Zorp to at 4 -2");
        Visit(withoutPack, () =>
        {
            Assert.Null(Scenes.Named("Zorp"));
            // The pack finishes loading while Visit runs the game. Only then does the spawner
            // learn about Zorp, whose saved place in the bag must not be cleared by that.
            Assets.AddPack(Pack).Then(static _ => Scenes.First<CharacterSpawner>()!.characters!
                .AddDownloadedCharacter(Assets.Get<SceneObject>("Zorp").Get<Character>()!));
        });
        Visit([.. withoutPack, Pack], static () => Assert.Equal("ShoppingBag", Scenes.Named("Zorp")?.FindAbove<Container>()?.Name));
    }

    [Fact]
    public void A_character_that_was_sent_home_after_its_pack_was_installed_again_does_not_return_by_itself()
    {
        File.WriteAllText(Path.Combine(Pack, "templates", "people.json"), """{ "Zorp": { "extends": "Baby" } }""");
        string[] withoutPack = [Playroom.GetPath("../Characters/party"), Playroom.GameContent];
        Visit([.. withoutPack, Pack], static () => Put("Zorp", 0, -4));
        using (var game = Start(withoutPack))
        {
            var load = Assets.AddPack(Pack);
            game.RunUntil(() => load.IsDone);
            var spawner = Scenes.First<CharacterSpawner>()!;
            spawner.characters!.AddDownloadedCharacter(Assets.Get<SceneObject>("Zorp").Get<Character>()!);
            // The first call brings Zorp into the room, and the second sends Zorp home, which is
            // the state that Quit saves.
            for (var call = 0; call < 2; call++)
            {
                spawner.ShowOrHideCharacter("Zorp", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
                game.Run(2);
            }
            game.Quit();
        }
        Visit([.. withoutPack, Pack], static () => Assert.Null(Scenes.Named("Zorp")));
    }

    [Fact]
    public void Clothes_without_a_picture_are_reported_by_the_content_check()
    {
        File.WriteAllText(
            Path.Combine(Directory.CreateDirectory(Path.Combine(Pack, "assets")).FullName, "clothes.json"),
            """{ "Skin": { "Cape": { "skinName": "Cape", "model": "vessa", "wear": { "torso": "caep", "sleeve": "none" } } } }""");
        using var game = Start([Playroom.GetPath("../Characters/party"), Playroom.GameContent, Pack]);
        IContentChecked cape = Assets.Get<Skin>("Cape");
        // Only "caep" is reported, so "none" is accepted as a value for the sleeve.
        Assert.Equal("There is no picture \"caep\" for torso", Assert.Single(cape.FindFaults(isInScene: false)));
    }

    [Fact]
    public void An_item_that_cannot_be_saved_does_not_affect_other_items()
    {
        using var room = new Playroom("Serialized_Playroom");
        room.WaitForRoom();
        room.Put("Tray", 3, -3);
        // The cup gets a part that throws while it is being saved. The tray must still be there
        // after the restart; what becomes of the cup is left open.
        room.Put("Cup", -1, -2.5f, static cup => cup.Add<UnsaveableSnapPoint>());
        room.Restart();
        Assert.Contains(Scenes.All<Draggable>(), static item => item.Name == "Tray");
    }

    /// <summary>
    /// Returns one entry for each Martian, null for one without a holder, and an empty array if
    /// there are none. Inactive ones count too, as holders may hide their content.
    /// </summary>
    private static string?[] FindHoldersOfMartians() =>
    [
        .. Scenes.All<Draggable>(inactiveToo: true).Where(static item => item.Name == "Martian")
            .Select(static martian => new DollsHouse().HolderOf(martian.Object)?.Name).Order()
    ];

    /// <summary>
    /// Spawned tells a draggable item that it has just been added. Templates without Draggable,
    /// such as furniture, skip this step.
    /// </summary>
    private static SceneObject Put(string template, float x, float y)
    {
        var item = Assets.Get<SceneObject>(template).Copy(new Vector3(x, y, 0));
        item.Get<Draggable>()?.Spawned();
        return item;
    }

    private HeadlessGame Start(string[] content, string scene = "Serialized_Party")
    {
        var game = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = scene, ContentFolders = content, DataFolder = Path.Combine(folder, "data") });
        Playroom.WaitForRoom(game);
        return game;
    }

    /// <summary>
    /// Runs the game for two seconds after the action and after the walk, so that items settle
    /// before Quit. An empty walk adds no moves.
    /// </summary>
    private void Visit(string[] content, Action act, string walk = "")
    {
        using var game = Start(content);
        act();
        game.Run(2);
        game.Play(walk);
        game.Run(2);
        game.Quit();
    }

    private sealed class UnsaveableSnapPoint : SnapPoint
    {
        public override SnapPointData SerializeData(Func<Base, BaseData> getBaseData) =>
            throw new InvalidOperationException("This snap point can't be saved");
    }
}
