/*
 * Checks what survives a storage reset and what comes back after saved places were damaged. The
 * first two tests build a StorageReset by hand: they put files and settings into a temporary data
 * folder, fill the private fields through Set, call ResetStorage and look at what is left. The
 * last test plays a whole game without a screen, saves three places with a reward in each, cuts
 * two of the saves short and visits those two again.
 */
using System.Reflection;
using Engine.Content;
using Engine.Objects;
using Engine.Platform;
using Engine.Storage;
using Engine.Tests.Storage;
using Game.Kitchen.Collections;
using Game.Places;
using Game.Places.Saving;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Places;

public sealed class StorageResetTests
{
    [Fact]
    public void A_reset_deletes_saved_places_but_keeps_the_players_own_scenes_and_objects()
    {
        using var data = new TemporaryData();
        // The first three names must go and the last three must stay. The scene and the object
        // both carry the player's own name, Ann, and the object's extension is in capitals.
        string[] files =
        [
            "Home_gameData", "characterData", "customization_data.json", "diy_House_Ann_gameData", "unlocked_collections", "Ann#7.JSON"
        ];
        foreach (var file in files) File.WriteAllText(Path.Combine(data.Folder, file), "");
        Settings.SetText("LastScene", "Serialized_Home");
        // This key isn't in keysToDelete, so it must outlive the reset, unlike LastScene.
        Settings.SetText("User_ID", "7");
        var reset = new StorageReset();
        // No content fills the component here, so Set does it by reflection. It finds only
        // non-public instance fields; a wrong name gives null and throws.
        Set(reset, "fileStorage", new FileStorage());
        Set(reset, "keysToDelete", new List<string> { "LastScene" });

        reset.ResetStorage();

        Assert.Equal(["Ann#7.JSON", "diy_House_Ann_gameData", "unlocked_collections"], data.Files());
        Assert.Equal((false, "7", true), (Settings.Has("LastScene"), Settings.GetText("User_ID"), Settings.GetFlag("was_reset")));
    }

    [Fact]
    public void A_reset_keeps_the_players_collections_even_if_not_yet_loaded()
    {
        using var data = new TemporaryData();
        var file = Path.Combine(data.Folder, "unlocked_collections");
        byte[] collections = [0x92, 0x91, 0xA3, (byte)'p', (byte)'i', (byte)'e', 0x91, 0xA3, (byte)'h', (byte)'a', (byte)'t'];
        File.WriteAllBytes(file, collections);
        var reset = new StorageReset();
        Set(reset, "fileStorage", new FileStorage());
        // The list is new and has read nothing from the file. A reset that saved it as it stands
        // would overwrite the player's collections.
        Set(reset, "unlockedItems", new UnlockedCollectionsItemList());

        reset.ResetStorage();

        Assert.Equal(collections, File.ReadAllBytes(file));
    }

    /// <summary>The pages in the book stay full, so the game would never give their rewards again.</summary>
    [Fact]
    public void Only_rewards_lost_with_damaged_places_are_given_back()
    {
        using var game = new HeadlessGame(new DollsHouse(), new GameOptions { Scene = "Main", ContentFolders = [Playroom.GameContent] });
        (string, string)[] rewards = [("Serialized_Home", "Trophy"), ("Serialized_Bedroom", "Unicorn"), ("Serialized_Shop", "Medal")];
        foreach (var (place, reward) in rewards)
        {
            game.Play($"scene {place}");
            Assets.Get<UnlockedCollectionsItemList>("Collections").OnSpawningReward(reward);
            Assets.Get<SceneObject>(reward).Copy(default).Get<Draggable>()!.Spawned();
            game.Run(1);
            Scenes.First<GameLogic>()!.SaveGameInOneFrame();
        }
        foreach (var room in new[] { "Home_gameData", "Bedroom_gameData" })
        {
            var file = Path.Combine(game.DataFolder, room);
            // The range leaves out the last 9 bytes, so the file still exists but ends too early.
            File.WriteAllBytes(file, File.ReadAllBytes(file)[..^9]);
        }
        // With a backup left, a damaged room could be restored from it and its reward would not be
        // lost.
        TemporaryData.DeleteBackups(game.DataFolder);

        game.Play("scene Serialized_Bedroom, scene Serialized_Home, wait 2");
        Assert.Equal(
            ["Trophy", "Unicorn"],
            Scenes.All<Base>().Select(static item => item.GetName()).Intersect(["Trophy", "Unicorn", "Medal"]).Order());
        Assert.Equal(2, game.Problems.Count); // one for each damaged room
    }

    /// <summary>Sets a field, as content does.</summary>
    private static void Set(object component, string field, object value) =>
        component.GetType().GetField(field, BindingFlags.Instance | BindingFlags.NonPublic)!.SetValue(component, value);
}
