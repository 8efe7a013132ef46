/*
 * Plays the game by script to check how characters made from a base figure are dressed, named,
 * shared, deleted and carried between places. A test sends comma-separated steps such as tap,
 * wait, scene and expect to one Playroom, and calls the spawner, snap points or object library
 * directly for the rest. Many tests build the same nest first: Friend1 holds a ShoppingBag, Baby
 * sits in it, and Baby holds the Trophy. They then change places and call characters, and reload a
 * place to see what was saved. Showing and sending home are the same toggling call, so the number
 * and order of these calls decide what a test sets up.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.GalleryClient;
using Game.Picker;
using Game.Picker.Editing;
using Game.Places;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Snapping;

namespace Game.Tests.Picker;

public sealed class CreateCharacterFromBaseTests : IDisposable
{
    /// <summary>
    /// Ends in the dressing room with the girl base chosen and nothing saved under a new name.
    /// Callers add their own comma and go on with clothes, Done and Submit, or turn back with
    /// Escape.
    /// </summary>
    private const string StartFriend = "tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1";

    /// <summary>
    /// xUnit makes a new instance for each test and for each InlineData row, so no case shares a
    /// room with another. Everything starts in Serialized_Shop, which is why going there later
    /// means returning to the first place.
    /// </summary>
    private readonly Playroom room = new("Serialized_Shop", Playroom.GameContent);

    public CreateCharacterFromBaseTests() => room.WaitForRoom();

    /// <summary>
    /// Reads the scene anew whenever it is used, so it gives the current names after a restart or a
    /// deletion. It relies on the default names, Friend1 and Friend2; a friend with a typed name
    /// such as Teddy is not found.
    /// </summary>
    private static IEnumerable<string> Friends =>
        Scenes.All<Character>().Select(static character => character.GetName())
            .Where(static name => name.StartsWith("Friend", StringComparison.Ordinal));

    /// <summary>
    /// Looked up on each use and not kept in a field, because tests change scenes and need the
    /// spawner of the one that is loaded now.
    /// </summary>
    private static CharacterSpawner Spawner => Scenes.First<CharacterSpawner>()!;

    public void Dispose() => room.Dispose();

    [Fact]
    public void Chosen_clothes_are_kept_after_a_restart_and_deleted_with_the_character()
    {
        // Friend1 gets the clothes of OutfitButton[5], while Friend2 below is made without
        // choosing any.
        room.Play($"{StartFriend}, tap OutfitButton[5], wait 0.5, tap DressingRoom/Room/Sheet/Done, wait 0.5, tap Submit, wait 2");
        CreateFriend();
        var top = GetTop("Friend1");
        // Shows that the tap really changed the top. Without this, the comparison after the
        // restart would also pass if both friends just wore the default clothes.
        Assert.NotEqual(top, GetTop("Friend2"));
        room.Restart();
        Assert.Equal(["Friend1", "Friend2"], Friends.Order());
        Assert.Equal(top, GetTop("Friend1"));

        DIYObjectLibrary.Instance!.GetPresetCharacter("Friend1")!.Get<DIYObject>()!.Delete();
        room.Run(0.5);
        room.Restart();
        Assert.Equal(["Friend2"], Friends);
        // The clothes are stored apart from the character, so its absence from the scene does not
        // prove that their record is gone too.
        Assert.Null(CharacterCustomizationMenu.Instance!.Serializer.GetCustomizationData("Friend1"));
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_new_character_is_in_the_catalogue_even_if_a_tab_for_others_was_chosen()
    {
        // The Boys tab is chosen before a girl is made, so the new character does not belong to
        // the tab that was open.
        room.Play("tap Everybody, wait 1, tap Boys, wait 1, tap PeoplePage/Panel/New, wait 0.7, tap CellPreset_Girl, wait 1");
        room.Play("tap DressingRoom/Room/Sheet/Done, wait 0.5, tap Submit, wait 2");
        Assert.True(ObjectPicker.CharacterInstance!.GetSilhouette("Friend1")!.Object.Active);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_character_can_have_the_name_of_one_of_the_games_toys()
    {
        room.Play($"{StartFriend}, tap DressingRoom/Room/Sheet/Done, wait 0.5, type Teddy, tap Submit, wait 2");
        room.Restart();
        // Goes by the display name of the character's DIYObject. Characters without that component
        // give null and do not match, and a second match would fail the test just as none would.
        Assert.Single(Scenes.All<Character>(), static character => character.Get<DIYObject>()?.DisplayName == "Teddy");
        Assert.Empty(room.Problems);
    }

    /// <summary>If the item were deleted with the friend, the player could never get it back.</summary>
    [Fact]
    public void Deleting_a_character_from_another_place_keeps_the_item_in_its_hand()
    {
        CreateFriend();
        // SetSnapPoint reports whether the item was taken. Asserting it stops the test here if the
        // hand stays empty, and not later with a misleading result.
        Assert.True(room.Put("Trophy", 0, -3).Get<Snappable>()!
            .SetSnapPoint(Scenes.Named("Friend1")!.FindBelow<HoldPoint>(), reParent: false));
        // The friend and the Trophy stay behind in the shop. Expecting the Trophy to be gone here
        // makes its later appearance in the café meaningful.
        room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_Cafe, expect gone Trophy");
        room.Play("""
            tap Everybody, wait 0.7, tap Girls, wait 0.5, tap Hanger, wait 1, scroll CellFriend1, wait 0.5
            tap CellFriend1, wait 0.7, tap Forget, wait 0.5, tap Farewell/Sheet/Panel/Yes, wait 2
            """);
        Assert.Empty(Friends);
        // The Trophy now has to be in the café, where the friend was deleted, and not in the shop,
        // where the friend stood. The café is loaded again to show that this was saved.
        room.Play("""
            key Escape, wait 0.5, key Escape, wait 0.5, tap Home, expect scene Main
            wait 0.5, scene Serialized_Cafe, expect visible Trophy
            """);
        Assert.Empty(room.Problems);
    }

    /// <summary>Only the bag's record says that the baby is inside, so the baby and its item have to move with the bag.</summary>
    [Fact]
    public void A_baby_in_a_bag_moves_with_the_bag_and_stays_where_the_bag_is_left()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        BringHere("Friend1");
        // Loads the café a second time, so that the baby comes from the saved state and not from
        // the call just made.
        GoTo("Serialized_Cafe");
        room.Play("expect visible Baby");
        GoTo("Serialized_Bathroom");

        // The friend is in the café at this moment, but is deleted from the bathroom. The bag with
        // its contents is then expected in the bathroom, the place where the player is.
        DeleteFriend();
        room.Play("scene Main, scene Serialized_Bathroom, expect visible Baby, expect Baby on ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_called_out_of_a_bag_stays_when_the_bag_is_carried_to_another_place()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        // Takes the baby out of the bag, which is still in the shop with the friend. From here on
        // the bag travels empty.
        BringHere("Baby");
        GoTo("Serialized_Theme_Garden");
        BringHere("Friend1");
        room.Play("expect visible Friend1/ShoppingBag");
        GoTo("Serialized_Cafe");
        room.Play("expect visible Baby, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_called_out_of_a_bag_stays_where_it_is_when_the_carrier_of_the_bag_is_deleted()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        BringHere("Baby");
        DeleteFriend();
        room.Play("scene Main, scene Serialized_Cafe, expect visible ShoppingBag, expect visible Baby, expect Trophy on Baby");
        // The bag now lies in the same place as the baby, so being visible is not enough: the baby
        // must not have been put back into any container.
        Assert.Null(Scenes.Named("Baby")!.FindAbove<Container>());
        Assert.Empty(room.Problems);
    }

    /// <summary>The place where the bag was before still has its old state, in which the baby is elsewhere.</summary>
    [Fact]
    public void A_baby_in_a_bag_is_still_in_it_when_the_bag_returns_to_a_former_place()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        BringHere("Friend1");
        // The shop was saved when the player left it for the café, with friend, bag and baby in
        // it. Coming back loads that state while all three are in the café.
        GoTo("Serialized_Shop");
        BringHere("Friend1");
        room.Play("expect visible Baby, expect Baby on Friend1/ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>The bag moves while its contents are restored, so nothing in it may fall.</summary>
    [Fact]
    public void A_baby_stays_in_a_bag_whose_carrier_is_dragged_into_a_place_where_the_baby_was_before()
    {
        CreateFriend();
        GoTo("Serialized_Cafe");
        ShowOrHide("Baby");
        GoTo("Serialized_Theme_Garden");
        BringHere("Friend1");
        BringHere("Baby");
        PutIntoBagOf("Friend1", "Baby");
        DragFriendTo("Serialized_Cafe"); // still has the record of where the baby stood
        DragFriendTo("Serialized_Theme_Garden"); // still has the friend's record
        Assert.Empty(room.Problems);

        // Works like BringHere, but the second call hands the friend to a pointer that is already
        // pressed. The press has to come before the call and last until the friend has arrived;
        // the release then drops it, and another second lets everything settle before the check.
        void DragFriendTo(string place)
        {
            GoTo(place);
            ShowOrHide("Friend1");
            room.Press(new Vector2(300, 500));
            room.Run(0.1);
            Spawner.ShowOrHideCharacter("Friend1", dragOnSpawning: true, shouldPlaySpawnAnimation: true);
            room.Run(1);
            room.Release();
            room.Run(1);
            room.Play("expect Baby on Friend1/ShoppingBag");
            // Being in the bag is not enough. The baby must also be left in a state in which the
            // player can take it out again.
            Assert.True(Scenes.Named("Baby")!.Get<Draggable>()!.CanBePickedUp);
        }
    }

    [Fact]
    public void A_baby_stays_in_a_bag_while_the_player_visits_a_place_where_the_baby_was_before()
    {
        CreateFriend();
        ShowOrHide("Baby");
        GoTo("Serialized_Theme_Garden");
        BringHere("Friend1");
        // Sends the baby home from the shop. PutBabyIntoFriendsBag toggles it once more, which
        // makes it appear here; without this line that toggle would send it away and there would
        // be no baby to put into the bag.
        ShowOrHide("Baby");
        PutBabyIntoFriendsBag();
        GoTo("Serialized_Shop");
        GoTo("Serialized_Theme_Garden");
        room.Play("expect visible Baby, expect Baby on Friend1/ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_comes_out_of_a_bag_that_is_in_another_place_when_it_is_called()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        BringHere("Friend1");
        GoTo("Serialized_Shop");
        BringHere("Baby");
        room.Play("expect visible Baby, expect Trophy on Baby");
        GoTo("Serialized_Cafe");
        // The bag was saved here with the baby inside, so this shows that calling the baby
        // elsewhere also took it out of the saved bag.
        room.Play("expect visible Friend1/ShoppingBag, expect gone Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_keeps_its_item_when_its_carrier_is_carried_to_another_place()
    {
        GiveBabyToFriend();
        ShowOrHide("Mom");
        // Nests two bags: the friend, still holding the bag with the baby, goes into a new bag
        // that Mom holds. The path expected below names each level of this nest.
        PutIntoBagOf("Mom", "Friend1");
        GoTo("Serialized_Cafe");
        BringHere("Mom");
        room.Play("expect visible Mom/ShoppingBag/Friend1/ShoppingBag/Baby, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>A called character and those in its bags get their items only after a few frames.</summary>
    [Fact]
    public void A_baby_in_a_bag_keeps_its_item_if_the_place_is_saved_while_the_carrier_is_being_called()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        ShowOrHide("Friend1");
        // Calls the spawner directly because ShowOrHide would run the game for two seconds, and
        // the call would be over. One frame of 1/60 second leaves it under way when the place is
        // saved.
        Spawner.ShowOrHideCharacter("Friend1", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        room.Run(1 / 60f);
        Scenes.First<GameLogic>()!.SaveDuringPlay();
        room.Play("scene Serialized_Shop, scene Serialized_Cafe, expect visible Baby, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_in_a_bag_keeps_its_item_if_a_place_made_by_the_player_is_saved_while_the_carrier_is_being_called()
    {
        GiveBabyToFriend();
        room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_DIY_Picnic_Scene, wait 1");
        // A single call shows the friend here although it is also in the shop, so the shop keeps
        // its friend, bag and baby. That is why the check below looks for them in the shop.
        Spawner.ShowOrHideCharacter("Friend1", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        room.Run(1 / 60f);
        Scenes.First<GameLogic>()!.SaveDuringPlay();
        room.Play("scene Serialized_Shop, expect visible Baby, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>A character that is being called is far above the place. Saved there, it would fall, and the baby out of its bag.</summary>
    [Fact]
    public void A_baby_stays_in_its_bag_if_the_player_leaves_an_own_place_while_the_carrier_is_being_called()
    {
        ShowOrHide("Mom");
        ShowOrHide("Baby");
        PutIntoBagOf("Mom", "Baby");
        GoTo("Serialized_DIY_House_EmptyHouse");
        Spawner.ShowOrHideCharacter("Mom", dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        room.Run(1 / 60f);
        Scenes.First<GameLogic>()!.SaveDuringPlay();
        // The second of waiting matters: a character saved high above the place would fall in that
        // time, and the baby would no longer be in the bag.
        room.Play("scene Main, scene Serialized_DIY_House_EmptyHouse, wait 1, expect Baby on Mom/ShoppingBag");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_in_a_bag_is_sent_home_with_the_character_holding_the_bag()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        BringHere("Friend1");
        ShowOrHide("Friend1");
        GoTo("Serialized_Shop"); // a character that is nowhere appears where it was saved
        room.Play("expect visible Friend1/ShoppingBag/Baby, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_is_in_the_bag_into_which_it_was_put_last()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Theme_Garden");
        BringHere("Baby");
        ShowOrHide("Mom");
        PutIntoBagOf("Mom", "Baby");
        GoTo("Serialized_Cafe");
        // Friend1's bag held the baby first, and was in the shop when the baby was called out of
        // it. It must arrive empty, as the baby is now in Mom's bag in the garden.
        BringHere("Friend1");
        room.Play("expect visible Friend1/ShoppingBag, expect gone Baby");
        GoTo("Serialized_Theme_Garden");
        room.Play("expect Baby on Mom/ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// With false the friend is sent home from the place where the player is, with true from
    /// another one. In both cases the baby leaves with the bag.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_baby_in_the_bag_of_a_character_that_was_sent_home_appears_at_the_first_call(bool isFromOtherPlace)
    {
        GiveBabyToFriend();
        if (isFromOtherPlace) GoTo("Serialized_Cafe");
        ShowOrHide("Friend1");
        Assert.False(ObjectPicker.CharacterInstance!.GetSilhouette("Baby")!.selected);
        // Called once on purpose. If the baby still counted as present somewhere, this call would
        // only send it home, and a second one would be needed to show it.
        ShowOrHide("Baby");
        room.Play("expect visible Baby, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(0.03)]
    [InlineData(0.2)] // long enough to drag the character out
    public void A_second_tap_that_begins_before_a_called_character_appears_does_not_remove_it(double firstTapDuration)
    {
        GiveBabyToFriend();
        // Sends the friend home, so that the first tap on its cell calls it and does not remove
        // it.
        ShowOrHide("Friend1");
        GoTo("Serialized_Cafe");
        room.Play("tap Everybody, wait 0.7, scroll CellFriend1, wait 0.5");
        var cell = Camera.Main!.WorldToScreen(TouchTargets.GetMiddle(ObjectPicker.CharacterInstance!.GetSilhouette("Friend1")!.Object));
        room.Press(cell);
        room.Run(firstTapDuration);
        room.Release();
        room.RunFrame();
        // Makes sure that the second press begins during the call. If the character were already
        // there, the second tap would be an ordinary one that sends it home.
        Assert.True(Spawner.IsSpawning);
        room.Press(cell);
        // Keeps the pointer down until the character has appeared, so the tap begins before that
        // moment and ends after it.
        room.RunUntil(static () => !Spawner.IsSpawning);
        room.Release();
        room.Run(1);
        Assert.True(Spawner.HasSpawnedCharacter("Friend1"));
    }

    [Fact]
    public void The_cell_of_a_baby_in_a_closed_bag_is_pale_only_while_the_carrier_is_here()
    {
        GiveBabyToFriend();
        // Switches off the object that holds the baby, so the baby is inactive although it is in
        // this place with its carrier.
        Scenes.Named("Baby")!.Parent!.Active = false; // as in a closed gift box
        ShowOrHide("Friend1");
        Assert.False(ObjectPicker.CharacterInstance!.GetSilhouette("Baby")!.selected);
        ShowOrHide("Friend1");
        Assert.True(ObjectPicker.CharacterInstance.GetSilhouette("Baby")!.selected);
    }

    /// <summary>
    /// With true, the friend is also shown in a place made by the player before the baby changes
    /// bags, so there is one more saved place with its former bag.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_baby_stays_in_its_bag_when_the_carrier_of_its_former_bag_is_called_first(bool isCarrierInOwnPlace)
    {
        GiveBabyToFriend();
        if (isCarrierInOwnPlace)
        {
            room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_DIY_Picnic_Scene, wait 1");
            ShowOrHide("Friend1");
            room.Play("key Escape, key Escape, expect scene Main, wait 0.5, scene Serialized_Shop, wait 1");
        }
        GoTo("Serialized_Theme_Garden");
        BringHere("Baby");
        ShowOrHide("Mom");
        PutIntoBagOf("Mom", "Baby");
        GoTo("Serialized_Cafe");
        // This call and the last one for Mom are the two halves of BringHere, with the friend
        // called in between. At that moment the baby is at home in Mom's bag, and the friend's bag
        // must not bring it along.
        ShowOrHide("Mom");
        BringHere("Friend1");
        room.Play("expect visible Friend1/ShoppingBag, expect gone Baby");
        ShowOrHide("Mom");
        room.Play("expect Baby on Mom/ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_sent_home_in_a_bag_is_still_in_it_in_a_place_where_both_were_before()
    {
        CreateFriend();
        ShowOrHide("Baby");
        GoTo("Serialized_Theme_Garden");
        BringHere("Friend1");
        ShowOrHide("Baby");
        PutBabyIntoFriendsBag();
        // Sends the friend home with the baby in its bag. The shop still has a state from before,
        // in which the friend and the baby stood apart, and loading it must not separate them.
        ShowOrHide("Friend1");
        GoTo("Serialized_Shop");
        room.Play("expect Baby on Friend1/ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>Places made by the player may contain characters that are elsewhere, too.</summary>
    [Fact]
    public void A_baby_stays_in_its_bag_when_it_also_stands_in_a_place_made_by_the_player()
    {
        GiveBabyToFriend();
        room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_DIY_Picnic_Scene, wait 1");
        // Shows the baby on its own here, before the friend comes with the bag. The shop must
        // still have it in the bag afterwards.
        ShowOrHide("Baby");
        ShowOrHide("Friend1");
        room.Play("expect visible Friend1/ShoppingBag, expect visible Baby, key Escape, key Escape, expect scene Main, wait 0.5");
        room.Play("scene Serialized_Shop, expect Baby on Friend1/ShoppingBag, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>The bag's record also says who sits in it in the other places, as long as the friend holds it.</summary>
    [Fact]
    public void A_baby_sent_home_does_not_return_in_a_bag_that_was_put_down_in_a_place_made_by_the_player()
    {
        GiveBabyToFriend();
        room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_DIY_Picnic_Scene, wait 1");
        ShowOrHide("Baby");
        ShowOrHide("Friend1");
        var bag = Scenes.Named("ShoppingBag")!;
        // Takes the bag out of the friend's hand and lets it drop, so that it belongs to the place
        // and no longer to the friend.
        bag.Get<Snappable>()!.Unsnap(wasDisplaced: false);
        bag.Get<Draggable>()!.Fall();
        // The second toggle of the baby in this place, so it sends it away. Leaving and coming
        // back then shows whether the bag that was put down brings it back.
        ShowOrHide("Baby");
        room.Play("key Escape, key Escape, expect scene Main, wait 0.5, scene Serialized_DIY_Picnic_Scene, wait 1");
        room.Play("expect visible ShoppingBag, expect gone Baby");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_baby_called_away_and_sent_home_does_not_return_in_its_former_bag_that_was_put_down()
    {
        GiveBabyToFriend();
        GoTo("Serialized_Cafe");
        BringHere("Baby");
        GoTo("Serialized_Shop");
        // The baby is in the café by now, so the bag that is put down here is empty.
        var bag = Scenes.Named("Friend1")!.FindBelow<Container>()!;
        bag.Get<Snappable>()!.Unsnap(wasDisplaced: false);
        bag.Get<Draggable>()!.Fall();
        GoTo("Serialized_Cafe");
        ShowOrHide("Baby");
        GoTo("Serialized_Shop");
        Assert.Null(Scenes.Named("Baby"));
        Assert.Empty(room.Problems);
    }

    /// <summary>
    /// The carrier is the outermost character, the one that is called, and the path is where the
    /// baby must be found. For Mom the friend's bag is nested in hers. The last value tells whether
    /// the carrier is called to the shop after the baby.
    /// </summary>
    [Theory]
    [InlineData("Friend1", "Friend1/ShoppingBag/Baby", false)]
    [InlineData("Friend1", "Friend1/ShoppingBag/Baby", true)]
    [InlineData("Mom", "Mom/ShoppingBag/Friend1/ShoppingBag/Baby", false)]
    public void A_baby_in_a_bag_in_a_place_made_by_the_player_stays_there_when_it_is_called_elsewhere(
        string carrier, string baby, bool isCarrierCalledToo)
    {
        GiveBabyToFriend();
        if (carrier == "Mom")
        {
            ShowOrHide("Mom");
            PutIntoBagOf("Mom", "Friend1");
        }
        // Sends the carrier home with all it carries, so that the shop is empty of them when the
        // player returns to it. The same call in the next place shows them there.
        ShowOrHide(carrier);
        room.Play("tap Home, expect scene Main, wait 0.5, scene Serialized_DIY_Picnic_Scene, wait 1");
        ShowOrHide(carrier);
        room.Play($"expect visible {baby}, key Escape, key Escape, expect scene Main, wait 0.5, scene Serialized_Shop, wait 1");
        // Only the baby is called, so it has to come without the friend, and the place made by the
        // player has to keep its own nest.
        ShowOrHide("Baby");
        room.Play("expect visible Baby, expect gone Friend1");
        if (isCarrierCalledToo) ShowOrHide(carrier);
        room.Play("tap Home, expect scene Main, wait 0.5");
        room.Play($"scene Serialized_DIY_Picnic_Scene, expect visible {baby}, expect Trophy on Baby");
        Assert.Empty(room.Problems);
    }

    /// <summary>This picture is on the craft table, and uploaded when the player shares the character in the gallery.</summary>
    [Fact]
    public void Changing_the_looks_of_an_own_character_updates_its_saved_picture_and_allows_another_upload()
    {
        CreateFriend();
        var file = DIYObjectLibrary.Instance!.GetObjectFiles(DiyObjectType.PresetCharacter, "Friend1")!.Single();
        var dressing = CharacterCustomizationMenu.Instance!.CustomizationDelegate;
        // Opening and closing the dressing room without a choice must leave the picture and the
        // upload mark as they were.
        Assert.False(IsUpdatedBy(() => Dress("wait 0.5")));
        // As if nothing was ever chosen for the friend. The dressing room saves what a character wears when it opens.
        CharacterCustomizationMenu.Instance!.Serializer.UpdateCustomizationData(new() { id = "Friend1" });
        Assert.False(IsUpdatedBy(() => Dress("wait 0.5")));
        Assert.True(IsUpdatedBy(() => Dress("tap OutfitButton[5], wait 0.5")));
        Assert.True(IsUpdatedBy(
            () => Dress("tap OutfitButton[3], wait 0.5, tap DressingRoom/Room/Sheet/Furniture/Next, wait 1, tap Faces/CellRo, wait 0.7")));
        Assert.True(IsUpdatedBy(() => dressing.SetHairColor("Friend1", Color.Parse("#F58FB8")))); // as a potion does
        Assert.Empty(room.Problems);

        // Marks the friend as uploaded, makes the change and compares the bytes of the picture
        // file. The mark has to agree: after a new picture the friend no longer counts as
        // uploaded, and with the same picture it still does. Setting the mark on each call keeps
        // the checks independent of each other.
        bool IsUpdatedBy(Action change)
        {
            UploadedObjectLibrary.AddToLibrary("Friend1", "1", state: null, isScene: false);
            var before = File.ReadAllBytes(file);
            change();
            var isUpdated = !before.AsSpan().SequenceEqual(File.ReadAllBytes(file));
            Assert.Equal(isUpdated, !UploadedObjectLibrary.IsUploaded("Friend1", isScene: false));
            return isUpdated;
        }

        // The given steps are put into the middle of a script, so they cannot be empty; a plain
        // "wait 0.5" stands for choosing nothing. Escape leaves the dressing room again, which has
        // to happen before the picture is compared.
        void Dress(string choose)
        {
            dressing.SelectCharacterFromObjectPicker("Friend1");
            room.Play($"wait 1, {choose}, key Escape, wait 0.5");
        }
    }

    [Fact]
    public void A_shared_character_can_be_uploaded_again_as_soon_as_it_was_dressed()
    {
        CreateFriend();
        // Marks the friend as shared, without a real upload. Therefore Give is missing at first
        // and has to return after the change of clothes, with no restart or change of place.
        UploadedObjectLibrary.AddToLibrary("Friend1", "1", state: null, isScene: false);
        room.Play("""
            tap Everybody, wait 0.7, tap Girls, wait 0.5, tap Hanger, wait 1, scroll CellFriend1, wait 0.5, tap CellFriend1, wait 0.7
            expect gone Give, tap Dress, wait 1, tap OutfitButton[5], wait 0.5, key Escape, expect visible Give
            """);
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData("key Escape")] // in the dressing room
    // Turns back when asked for a name, and then in the dressing room.
    [InlineData("tap DressingRoom/Room/Sheet/Done, wait 0.5, key Escape, wait 0.5, key Escape")]
    public void Cancelling_a_new_character_saves_neither_the_character_nor_its_clothes(string turnBack)
    {
        room.Play($"{StartFriend}, tap OutfitButton[5], wait 0.5, {turnBack}, wait 1");
        // Turning back leads one step back, to the choice of a base, and not out of the whole
        // process. Only the next Escape returns to the catalogue.
        Assert.True(Scenes.First<CreateCharacterFromBase>()!.Get<Trellum.UI.Overlay>()!.IsOverlayActive);
        // Until a name is submitted, the chosen clothes are recorded under the name of the base.
        // That record has to go, or the base itself would keep them.
        Assert.Null(CharacterCustomizationMenu.Instance!.Serializer.GetCustomizationData("Preset_Girl"));
        room.Play("key Escape, wait 1");
        Assert.True(ObjectPicker.CharacterInstance!.IsOpen);
        Assert.False(Foreground.IsTaken);
        Assert.Empty(Friends);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_silhouette_has_its_own_hair_again_if_the_game_ends_while_it_is_being_dressed()
    {
        // Stops before Done, so the clothes are still recorded under the base's name when the game
        // restarts.
        room.Play($"{StartFriend}, tap OutfitButton[5], wait 0.5");
        room.Restart();
        Assert.Null(CharacterCustomizationMenu.Instance!.Serializer.GetCustomizationData("Preset_Girl"));
    }

    [Fact]
    public void Closing_the_name_question_returns_to_the_dressing_room_with_the_chosen_clothes()
    {
        room.Play($"{StartFriend}, tap OutfitButton[5], wait 0.5");
        // Read before a name is submitted, while the record still belongs to the base. Afterwards
        // the same top has to be found on Friend1.
        var chosen = CharacterCustomizationMenu.Instance!.Serializer.GetCustomizationData("Preset_Girl")!.Top;
        room.Play("tap DressingRoom/Room/Sheet/Done, wait 0.5, tap FriendName/Sheet/Close, wait 0.7");
        room.Play("expect visible DressingRoom/Room/Sheet/Done, tap DressingRoom/Room/Sheet/Done, wait 0.5, tap Submit, wait 2");
        Assert.Equal(chosen, GetTop("Friend1"));
        Assert.Empty(room.Problems);
    }

    /// <summary>Puts an item into the baby's hand, the baby into a bag, and the bag into a friend's hand.</summary>
    private void GiveBabyToFriend()
    {
        // The friend must exist first, because the bag is hung on its hand. The baby must not be
        // in this place yet, as the next helper toggles it.
        CreateFriend();
        PutBabyIntoFriendsBag();
    }

    /// <summary>
    /// Types no name, so the character gets the next default one: Friend1 at first, then Friend2.
    /// The player ends up in the same place as before.
    /// </summary>
    private void CreateFriend() => room.Play($"{StartFriend}, tap DressingRoom/Room/Sheet/Done, wait 0.5, tap Submit, wait 2");

    private void PutBabyIntoFriendsBag()
    {
        ShowOrHide("Baby");
        Assert.True(room.Put("Trophy", 2, -3).Get<Snappable>()!
            .SetSnapPoint(Scenes.Named("Baby")!.FindBelow<HoldPoint>(), reParent: false));
        PutIntoBagOf("Friend1", "Baby");
    }

    /// <summary>Puts a character into a new bag, and the bag into the hand of another character.</summary>
    private void PutIntoBagOf(string holder, string name)
    {
        // The character goes into the bag while the bag still stands in the room. It is set two
        // units above and dropped, and two seconds are enough for it to land. Only then is the bag
        // hung on the holder's hand, so both characters have to be in this place.
        var bag = room.Put("ShoppingBag", 0, -3);
        var character = Scenes.Named(name)!;
        character.Position = bag.Position + new Vector3(0, 2, 0);
        character.Get<Draggable>()!.Fall();
        room.Run(2);
        // Compares with this very bag, since another one may be in the room, as when a friend who
        // already holds a bag is put into Mom's.
        Assert.Equal(bag, character.Parent?.FindAbove<Container>()?.Object);
        Assert.True(bag.Get<Snappable>()!.SetSnapPoint(Scenes.Named(holder)!.FindBelow<HoldPoint>(), reParent: false));
    }

    /// <summary>
    /// Finds the friend in the object library and not in the scene, so it also works while the
    /// friend is in another place.
    /// </summary>
    private static void DeleteFriend() => Spawner.DeleteCharacter(
        "Friend1", static () => DIYObjectLibrary.Instance!.GetPresetCharacter("Friend1")!.Get<DIYObject>()!.Delete());

    /// <summary>
    /// Goes through Main, so the place is loaded from its saved state even if the player is already
    /// in it. It needs the Home button; tests in a place made by the player leave with Escape or a
    /// scene step instead.
    /// </summary>
    private void GoTo(string place) => room.Play($"tap Home, expect scene Main, wait 0.5, scene {place}, wait 1");

    /// <summary>Brings a character here from another place. The first call sends it home, the second one shows it here.</summary>
    private void BringHere(string name)
    {
        ShowOrHide(name);
        ShowOrHide(name);
    }

    /// <summary>
    /// Toggles: a character that is present is sent home, one that is not appears here. The two
    /// seconds let the call finish, including the items, which arrive some frames after their
    /// character.
    /// </summary>
    private void ShowOrHide(string name)
    {
        Spawner.ShowOrHideCharacter(name, dragOnSpawning: false, shouldPlaySpawnAnimation: false);
        room.Run(2);
    }

    /// <summary>
    /// Gives the name of the top actually worn in the scene, not the one in the saved record. Fails
    /// if no character or more than one has this name.
    /// </summary>
    private static string GetTop(string name) =>
        Scenes.All<Character>().Single(character => character.GetName() == name).Get<CharacterCustomizer>()!
            .GetSkin(CharacterCustomizationData.CustomizationType.Top)!.Name;
}
