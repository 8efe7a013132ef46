/*
 * Checks the presents given for full collection pages, from the popup to the box that returns them
 * after a reset. CompletePage unlocks an item, the popup follows after a banner, and a tap on Yes
 * puts the present into the room, where CountGiven finds it. Tests of the rewards box skip this
 * path: they record presents with Store.OnSpawningReward, set the flag was_reset and enter a
 * place. The game is driven by scripts of comma-separated steps, and their waits matter, since
 * many tests look at a moment before and one after something happens.
 */
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Storage;
using Game.App.Touch;
using Game.Characters;
using Game.Diy.People;
using Game.Kitchen.Collections;
using Game.Kitchen.FullScreen;
using Game.Kitchen.Rewards;
using Game.Places;
using Game.Tests.Behaviours;
using Game.Tests.Diy;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Snapping;

namespace Game.Tests.Kitchen;

public sealed class RewardTests : IDisposable
{
    private const string Home = "scene Serialized_Home";
    private const string ToParty = "scene Main, wait 0.5, tap ToScenes, wait 0.7, tap Cards/Party";
    /// <summary>
    /// Starts inside the party, leaves it, and resets it from the card on the main screen, which
    /// takes two confirmations. The text /Reset continues the last step of ToParty, so that step
    /// taps Cards/Party/Reset instead of opening the party.
    /// </summary>
    private const string ResetParty = $"""
        tap Home, expect scene Main, {ToParty}/Reset, wait 0.7
        tap StartAgain/Sheet/Panel/Yes, wait 0.5, tap StartedAgain/Sheet/Panel/Yes, wait 0.3
        """;

    /// <summary>
    /// The folder with the test's pages comes in addition to the game's own content. It supplies
    /// pages such as Nuts and Bugs that one item fills.
    /// </summary>
    private readonly HeadlessGame game = new(
        new DollsHouse(),
        new GameOptions { Scene = "Serialized_Home", ContentFolders = [Playroom.GetPath("pages"), Playroom.GameContent] });

    public RewardTests() => game.Play(Home);

    private static UnlockedCollectionsItemList Store => Assets.Get<UnlockedCollectionsItemList>("Collections");

    /// <summary>
    /// The popup object exists all the time, so only its sheet tells whether the player sees it.
    /// </summary>
    private static bool IsShown => Scenes.First<CollectionRewardPopup>()!.Object.Child("Sheet")!.Active;

    /// <summary>
    /// Runs after each test, so a problem reported by the game fails a test whose own checks have
    /// passed.
    /// </summary>
    public void Dispose()
    {
        Assert.Empty(game.Problems);
        game.Dispose();
    }

    [Fact]
    public void Completing_a_page_gives_a_present_that_is_kept_after_a_restart()
    {
        var before = CountGiven();
        CompletePage("Nuts", "Acorn");
        Assert.True(CollectionRewardPopup.IsWaitingToDisplay);
        game.Run(1.5);
        Assert.False(IsShown); // the banner comes first
        game.Run(2);
        // While the popup is open, the rest of the game takes no input. The next check makes sure
        // that input returns after Yes.
        Assert.Equal((true, false, false), (IsShown, CollectionRewardPopup.IsWaitingToDisplay, InputHandler.Instance!.EnableInputs));
        game.Play("tap Yes, wait 1");
        Assert.Equal((false, true, before + 1), (IsShown, InputHandler.Instance!.EnableInputs, CountGiven()));
        game.Restart();
        game.Play(Home);
        // The count must be the same as before the restart, so the present is neither lost nor
        // given twice.
        Assert.Equal(before + 1, CountGiven());
    }

    /// <summary>
    /// The second present must wait for its own banner. It must not appear early because the first
    /// popup has already been used.
    /// </summary>
    [Fact]
    public void The_next_present_is_shown_only_after_its_banner()
    {
        CompletePage("Nuts", "Acorn");
        game.Play("wait 4, tap Yes, wait 1");
        CompletePage("Bugs", "Ant");
        game.Run(1.5);
        Assert.False(IsShown);
        game.Run(3);
        Assert.True(IsShown);
    }

    [Fact]
    public void Rewards_are_recognised_by_their_names()
    {
        var rewards = Assets.Get<CollectionsRewardDataList>("Rewards");
        // IsReward looks at the names gathered by this call, so it comes first.
        rewards.UpdateRewardNames();
        Assert.Equal((true, true, false), (rewards.IsReward("Trophy"), rewards.IsReward("TreasureChest"), rewards.IsReward("Cup")));
    }

    [Fact]
    public void Presents_not_yet_taken_are_in_the_place_after_a_restart()
    {
        var before = CountGiven();
        CompletePage("Nuts", "Acorn");
        CompletePage("Bugs", "Ant");
        // Too short for the banner to end, so both presents are still waiting when the game
        // restarts. They must then be in the room without a popup.
        game.Run(0.2);
        game.Restart();
        game.Play(Home);
        game.Run(1);
        Assert.Equal((before + 2, false), (CountGiven(), CollectionRewardPopup.IsWaitingToDisplay));
    }

    /// <summary>A present that falls into the bin at once would never be given again.</summary>
    [Fact]
    public void Presents_given_in_front_of_a_bin_are_not_destroyed()
    {
        LookAtBin();
        CompletePage("Nuts", "Acorn");
        game.Play("wait 4, tap Yes, wait 1");
        Assert.Equal(1, CountGiven());

        // One of these four already stands in the room. The total of 4 below shows that the box
        // adds the missing three and doesn't double the present that is there.
        foreach (var present in (ReadOnlySpan<string>)["Trophy", "Medal", "Unicorn", "Robot"]) Store.OnSpawningReward(present);
        Settings.SetFlag("was_reset", true);
        game.Play(Home);
        LookAtBin();
        game.Run(2);
        Assert.Equal(4, CountGiven());

        // Moves only the camera's X to the bin, so that presents given in view appear in front of
        // it.
        static void LookAtBin() => Camera.Main!.Object.Position = Camera.Main.Object.Position with { X = Scenes.Named("Bin")!.Position.X };
    }

    [Fact]
    public void A_present_waits_until_other_screens_are_closed()
    {
        game.Play("tap CakeCard, wait 0.5");
        Assert.True(FullScreenInteractionCoordinator.IsShowingInteraction);
        CompletePage("Nuts", "Acorn");
        // This is long enough for the popup to appear normally, so only the open recipe view can
        // hold it back. Once that is closed, 0.2 seconds suffice.
        game.Run(4);
        Assert.False(IsShown);
        game.Play("tap RecipeView/Close, wait 0.2");
        Assert.True(IsShown);
    }

    [Fact]
    public void A_present_lands_in_sight_even_if_the_player_has_zoomed_in_before()
    {
        game.Play("scene Serialized_DIY_Picnic_Scene, wait 0.5, tap Interface/Zoom, wait 1");
        CompletePage("Nuts", "Acorn");
        game.Play("wait 4, tap Yes, wait 2");
        // Single also requires that exactly one present was given.
        Assert.True(Camera.Main!.View.Contains(FindGiven().Single().Get<Collider>()!.Bounds.Center));
    }

    [Fact]
    public void Rewards_are_drawn_according_to_their_weights()
    {
        var rewards = Assets.Get<CollectionsRewardDataList>("Rewards");
        // With 4000 draws, a share of 0.2 varies by about 0.006 (the square root of 0.2 × 0.8 /
        // 4000), and one of 0.3 by about 0.007. The margin of 0.03 is more than four times that,
        // so chance hardly ever fails the test.
        var drawn = Enumerable.Range(0, 4000).Select(_ => rewards.GetRandomRewardPrefab("Nuts", collectionCompleted: false)!.Name)
            .CountBy(name => name).ToDictionary();
        Assert.Equal(4, drawn.Count);
        Assert.InRange(drawn["Trophy"] / 4000.0, 0.17, 0.23);
        Assert.InRange(drawn["Robot"] / 4000.0, 0.27, 0.33);
        Assert.All(
            Enumerable.Range(0, 20),
            _ => Assert.Equal("MusicBox", rewards.GetRandomRewardPrefab("Birds", collectionCompleted: false)!.Name));
        // Drawing a reward only chooses it. Nothing may be queued for giving by the draws above.
        Assert.Empty(Store.RewardsToSpawn);
    }

    [Fact]
    public void After_a_reset_a_rewards_box_returns_all_rewards_given_before()
    {
        Store.OnSpawningReward("Trophy");
        Store.OnSpawningReward("Medal");
        Settings.SetFlag("was_reset", true);
        game.Play("scene MainMenu");
        // The main menu must leave the flag alone, because no rewards box can be placed there.
        Assert.True(Settings.GetFlag("was_reset"));
        game.Restart(); // after a restart, the file hasn't been read yet when the room opens
        game.Play("scene Serialized_Cafe");
        Assert.Equal(0, CountGiven());
        game.Run(2);
        // The flag is cleared once the box has returned the rewards. The second visit must
        // therefore find the same two presents and not receive two more.
        Assert.Equal((2, false), (CountGiven(), Settings.GetFlag("was_reset")));
        game.Restart();
        game.Play("scene Serialized_Cafe, wait 2, expect visible \"Unlocked Rewards Box\"");
        Assert.Equal(2, CountGiven());
    }

    /// <summary>
    /// Both places greet the player first, and Escape ends the greeting. The box has to hold back
    /// until then, even if a restart interrupts the greeting.
    /// </summary>
    [Theory]
    [InlineData("Serialized_GrandmaUpstairs")]
    [InlineData("Serialized_DIY_House_EmptyHouse")]
    public void The_rewards_box_appears_once_and_only_after_the_greeting_has_ended(string place)
    {
        Store.OnSpawningReward("Trophy");
        Settings.SetFlag("was_reset", true);
        game.Play($"scene {place}, wait 1");
        game.Restart(); // while the player is still being greeted
        game.Play($"scene {place}, wait 1");
        Assert.Equal(0, CountGiven());
        game.Play("key Escape, wait 2");
        Assert.Equal((1, 1), (CountGiven(), Scenes.All<UnlockedRewardsBox>().Count));
    }

    [Fact]
    public void The_rewards_box_comes_on_the_next_visit_if_the_player_leaves_too_early()
    {
        Store.OnSpawningReward("Trophy");
        Settings.SetFlag("was_reset", true);
        // The first Escape ends the greeting and the second leaves at once, before the box has
        // come. The flag must survive this visit for the next one to bring the box.
        game.Play("scene Serialized_DIY_House_EmptyHouse, wait 1, key Escape, key Escape, expect scene Main, wait 1");
        game.Play("scene Serialized_DIY_House_EmptyHouse, wait 1, key Escape, wait 2");
        Assert.Equal(1, CountGiven());
    }

    [Fact]
    public void A_restart_before_the_rewards_box_opens_keeps_its_contents_and_adds_no_second_box()
    {
        Store.OnSpawningReward("Trophy");
        Settings.SetFlag("was_reset", true);
        game.Play("scene Serialized_Cafe");
        // Restarts right after the room opens, when the box has had no time to give out its
        // contents.
        game.Restart();
        game.Play("scene Serialized_Cafe, wait 2");
        Assert.Equal((1, 1), (CountGiven(), Scenes.All<UnlockedRewardsBox>().Count));
    }

    /// <summary>
    /// The text follows the word scene in the script, so it can carry further steps. Each case
    /// stops just before the box opens.
    /// </summary>
    [Theory]
    [InlineData("Serialized_Cafe")]
    [InlineData("Serialized_GrandmaUpstairs, wait 1, key Escape, wait 0.1")]
    public void Saving_before_the_rewards_box_opens_leads_to_no_additional_empty_box(string moment)
    {
        Store.OnSpawningReward("Trophy");
        Settings.SetFlag("was_reset", true);
        game.Play($"scene {moment}");
        // Saves the room at this moment. Entering it again must yield one box with its present,
        // not a saved box plus a new one.
        Scenes.First<GameLogic>()!.SaveDuringPlay();
        game.Play($"scene {moment}, wait 2");
        Assert.Equal((1, 1), (CountGiven(), Scenes.All<UnlockedRewardsBox>().Count));
    }

    [Fact]
    public void Rewards_that_could_not_be_saved_are_given_again_after_a_restart()
    {
        using var gameWithFullDisk = new HeadlessGame(
            new DollsHouse(), new GameOptions { Scene = "MainMenu", ContentFolders = [Playroom.GameContent] });
        Store.OnSpawningReward("Trophy");
        Settings.SetFlag("was_reset", true);
        gameWithFullDisk.Play("scene Serialized_Cafe");
        // A folder with this name stands in the way of the file that saving the room needs, which
        // imitates a full disk.
        var blockingFolder = Directory.CreateDirectory(Path.Combine(gameWithFullDisk.DataFolder, ".Cafe_gameData.new"));
        gameWithFullDisk.Run(2);
        Assert.Equal(1, CountGiven());
        gameWithFullDisk.Restart();
        // Removed only after the restart, so that no save of the first visit can succeed, while
        // the second visit can save normally.
        blockingFolder.Delete();
        gameWithFullDisk.Play("scene Serialized_Cafe, wait 2");
        Assert.Equal((1, 1), (CountGiven(), Scenes.All<UnlockedRewardsBox>().Count));
    }

    /// <summary>The party has a page of its own, and the present for filling it is given there.</summary>
    [Fact]
    public void A_present_given_at_the_party_is_returned_after_the_party_was_reset()
    {
        // The expected scene is checked first, because the present must belong to the party and to
        // no other place.
        game.Play($"{ToParty}, expect scene Serialized_DIY_Birthday_Scene, wait 1");
        var before = CountGiven();
        CompletePage("Nuts", "Acorn");
        game.Play("wait 4, tap Yes, wait 1");
        Assert.Equal(before + 1, CountGiven());
        game.Play(ResetParty);
        game.Play("scene Serialized_Cafe, wait 2");
        // The reset removed the party's copy, so the present has to come back in the next place
        // visited, exactly once.
        Assert.Equal(1, CountGiven());
    }

    /// <summary>The deleted friend was the last to hold the present, but mustn't count as still having it.</summary>
    [Fact]
    public void A_present_left_at_the_party_by_a_deleted_character_is_returned_after_a_reset()
    {
        var friend = PhotoStudio.Photograph(V3B.Preset.Toy);
        // Name and type are noted now, because the character is deleted by them only after the
        // restart.
        var name = friend.Name;
        var type = friend.Get<DIYObject>()!.Type;
        // Puts a trophy into the friend's hand, so that the present is held by the character.
        Assert.True(Assets.Get<SceneObject>("Trophy").Copy().Get<Snappable>()!
            .SetSnapPoint(friend.FindBelow<HoldPoint>(), reParent: false));
        Store.OnSpawningReward("Trophy");
        game.Restart();
        game.Play($"{ToParty}, expect scene Serialized_DIY_Birthday_Scene, wait 1");
        // The library entry is deleted in the callback of DeleteCharacter, together with the
        // character in the room.
        Scenes.First<CharacterSpawner>()!.DeleteCharacter(name, () => DIYObjectLibrary.Instance!.Delete(type, name));
        game.Play($"{ResetParty}, scene Serialized_Cafe, wait 2");
        Assert.Equal(1, CountGiven());
    }

    /// <summary>
    /// The counterpart to the two tests above: a reset may only return presents that were at the
    /// party, not all that were ever recorded.
    /// </summary>
    [Fact]
    public void A_present_that_the_player_destroyed_is_not_returned_after_a_party_reset()
    {
        Store.OnSpawningReward("Trophy"); // given once, but no longer in any place
        game.Play($"{ToParty}, expect scene Serialized_DIY_Birthday_Scene, wait 1, {ResetParty}");
        game.Play("scene Serialized_Cafe, wait 2");
        Assert.Equal(0, CountGiven());
    }

    [Fact]
    public void After_a_reset_no_rewards_box_appears_if_no_reward_was_ever_given()
    {
        Settings.SetFlag("was_reset", true);
        game.Play("scene Serialized_Cafe, wait 1");
        // The flag is cleared even though there is nothing to return, so later visits don't look
        // for rewards again.
        Assert.False(Settings.GetFlag("was_reset"));
        Assert.Null(Scenes.First<UnlockedRewardsBox>());
    }

    /// <summary>
    /// The assertion stops a test at once if the item isn't unlocked. Otherwise the missing present
    /// would look like an error in the rewards.
    /// </summary>
    private static void CompletePage(string page, string name) =>
        Assert.True(CollectionsListOverlay.Unlock(new CollectionItemData("", name, page, 1), null, isQuiet: false));

    /// <summary>
    /// Counts only the four presents that the test pages can give. Others, such as the music box of
    /// the page Birds, don't enter into it.
    /// </summary>
    private static int CountGiven() => FindGiven().Count;

    /// <summary>Returns the presents for full pages that are in the room.</summary>
    private static List<Base> FindGiven() =>
        Scenes.All<Base>().FindAll(static item => item.GetName() is "Trophy" or "Medal" or "Unicorn" or "Robot");
}
