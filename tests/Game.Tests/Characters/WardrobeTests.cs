/*
 * Plays the game through scripted taps and direct calls, starting in the home scene, and checks
 * what characters wear. Open brings a character into the dressing room, Choose and
 * MakeRandomChoice change its clothes or colours, and GetLook turns the result into text that can
 * be compared before and after a restart or a change of place. Input has to wait until the room
 * accepts it, hence WaitForRoom or a scripted wait at the start of most tests. Many tests finally
 * check that game.Problems is empty, which catches errors that didn't show in the clothes.
 */
using System.Numerics;
using Engine.Content;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Platform;
using Game.App.Screens;
using Game.App.Touch;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Kitchen.Collections;
using Game.Picker;
using Game.Picker.People;
using Game.Tests.Behaviours;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using Game.WorldModel.Snapping;
using Trellum.UI;
using static Game.Characters.Wardrobe.CharacterCustomizationData;

namespace Game.Tests.Characters;

/// <summary>
/// Tests that characters can be dressed, undressed, combed and dyed, and look the same after a restart and in every place.
/// </summary>
public sealed class WardrobeTests : IDisposable
{
    private const string Home = "Serialized_Home";
    /// <summary>
    /// Makes a girl from a preset and accepts the name that the form suggests, which is Friend1 for
    /// the first and Friend2 for the second. The waits let each page open before the next tap.
    /// </summary>
    private const string CreateFriend = """
        tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 1, tap CellPreset_Girl, wait 2
        tap Done, wait 1, tap Submit, wait 2.5
        """;

    private readonly HeadlessGame game = new(
        new DollsHouse(), new GameOptions { Scene = Home, ContentFolders = [Playroom.GameContent, .. BuiltInContent.Packs] });

    /// <summary>
    /// Read from Instance at each use instead of being stored, because a test may restart the game
    /// between two uses.
    /// </summary>
    private static CharacterCustomizationMenu DressingRoom => CharacterCustomizationMenu.Instance!;

    private static CharacterCustomizationDelegate CustomizationDelegate => DressingRoom.CustomizationDelegate;

    private static UnlockedCollectionsItemList UnlockedItems => Assets.Get<UnlockedCollectionsItemList>("Collections");

    public void Dispose() => game.Dispose();

    /// <summary>
    /// Each seed is a test case of its own, so a failure shows the number with which the same
    /// choices can be repeated.
    /// </summary>
    public static TheoryData<int> Seeds() => [.. RandomGames.Games(few: 2, many: 60)];

    [Theory]
    [MemberData(nameof(Seeds))]
    public void Random_outfits_are_kept_after_a_restart_or_a_visit_to_another_place(int seed)
    {
        var random = new Random(seed);
        WaitForRoom();
        for (var round = 0; round < 6; round++)
        {
            // Starts empty in each round, so a look is compared with the last one chosen in the
            // same round.
            var looks = new Dictionary<string, string>();
            // GetItems may draw the same name twice. The second look then replaces the first in
            // the dictionary, as it does on the character.
            foreach (var name in random.GetItems(["Vessa", "Mom", "Dad", "Ro"], 2))
            {
                Open(name);
                for (var i = 0; i < 10; i++) MakeRandomChoice(name, random);
                looks[name] = GetLook(name);
                DressingRoom.Dismiss();
                game.RunFrame();
                // Open has checked that the dressing room takes the foreground; one frame after
                // closing it must be free again, or the room would stay blocked.
                Assert.False(Foreground.IsTaken);
            }
            // A restart shows that the clothes are read back from storage, a visit to the café
            // that they survive a change of scene. Both paths then return home.
            if (random.Next(2) == 0) game.Restart();
            else game.Play("scene Serialized_Cafe");
            game.Play($"scene {Home}");
            WaitForRoom();
            Assert.All(looks, look => Assert.Equal(look.Value, GetLook(look.Key)));
        }
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Without_a_chosen_outfit_characters_look_as_in_their_template()
    {
        WaitForRoom();
        foreach (var template in Assets.GetAll<CharacterDataList>().SelectMany(static list => list.Characters))
        {
            var customizer = template.Get<CharacterCustomizer>()!;
            // The first copy is made with the customizer switched off and so keeps the pictures of
            // the template. It is switched on again before the second copy, which goes through the
            // customizer.
            customizer.Enabled = false;
            var undressed = template.Object.Copy();
            customizer.Enabled = true;
            var person = template.Object.Copy();
            // One frame gives the customizer time to dress its copy before the pictures are
            // compared.
            game.RunFrame();
            Assert.Equal(GetPictures(undressed), GetPictures(person));
        }

        // Faces change by themselves.
        static string GetPictures(SceneObject character) =>
            string.Join(
                '\n',
                character.Child("Main")!.AllBelow<Sprite>(inactiveToo: true)
                    .Where(static limb => limb.Name != "face" && limb.Picture is not null)
                    .Select(static limb => $"{limb.Name}: {limb.Picture!.Key} {limb.Tint}"));
    }

    /// <summary>Otherwise, the dressing room doesn't mark the colour that a character has.</summary>
    [Fact]
    public void The_colours_of_all_characters_are_in_the_palettes()
    {
        WaitForRoom();
        foreach (var template in Assets.GetAll<CharacterDataList>().SelectMany(static list => list.Characters))
        {
            var person = template.Object.Copy().Get<CharacterCustomizer>()!;
            game.RunFrame();
            // The palettes store colours with a leading #, which GetColorAsHex leaves out.
            Assert.Contains($"#{person.GetColorAsHex(CustomizationType.SkinColor)}", GetPalette("SkinColors"));
            Assert.Contains($"#{person.GetColorAsHex(CustomizationType.HairColor)}", GetPalette("HairColors"));
        }

        // Ignoring case makes #ffcc99 and #FFCC99 the same colour.
        static HashSet<string> GetPalette(string name) => Assets.Get<ColorData>(name).HexColors.ToHashSet(StringComparer.OrdinalIgnoreCase);
    }

    [Fact]
    public void Clothes_can_be_drawn_without_a_character()
    {
        var dress = new KeyValuePair<string, string?>("torso", "dress");
        var hat = new KeyValuePair<string, string?>("headgear", "hat");
        // Height is in pixels of the drawn picture.
        Assert.InRange(GetHeight(dress, new("shoe", "sneakers")), 180, 230); // from the collar to the soles
        // The hat has to add at least 30 to the dress, yet the whole must be at least 10 lower
        // than both together. A dress of 150 and a hat of 60 would have to give 180 to 200, which
        // leaves no room for a gap where the head would be.
        Assert.InRange(GetHeight(dress, hat), GetHeight(dress) + 30, GetHeight(dress) + GetHeight(hat) - 10); // without a head between them

        static float GetHeight(params KeyValuePair<string, string?>[] garments) =>
            ClothesPictures.Draw("vessa", new Dictionary<string, string?>(garments)).Size.Y;
    }

    /// <summary>
    /// If adding the area of the hair leaves the area of the helmet unchanged, no hair sticks out
    /// on any side.
    /// </summary>
    [Fact]
    public void Every_haircut_fits_into_the_helmet_of_the_space_suit() =>
        CheckHair("mom", "WomanHair", "WomanSpaceSuit", static (hair, helmet) => Assert.Equal(helmet, helmet.With(hair)));

    /// <summary>
    /// The top of the hair has to lie between the top and the lower edge of the hat. Hair may hang
    /// out below a rain hat, unlike below a helmet, so just the upper edge is checked.
    /// </summary>
    [Theory]
    [InlineData("vessa", "ChildHair", "ChildRaincoat")]
    [InlineData("mom", "WomanHair", "WomanTrenchCoat")]
    [InlineData("dad", "ManHair", "ManOilskin")]
    [InlineData("baby", "BabyHair", "BabyPuddleSuit")]
    public void No_haircut_is_visible_above_a_rain_hat(string figure, string haircuts, string outfit) =>
        CheckHair(figure, haircuts, outfit, static (hair, hat) => Assert.InRange(hair.Min.Y, hat.Min.Y, hat.Max.Y));

    [Fact]
    public void A_new_outfit_replaces_only_the_pieces_that_belong_to_it()
    {
        WaitForRoom();
        var vessa = Scenes.All<Character>().Find(static person => person.GetName() == "Vessa")!;
        // Saved directly, since the dressing room offers whole outfits and not single pieces.
        DressingRoom.Serializer.SaveCustomization("Vessa", CustomizationType.Pants, Assets.Get<Skin>("ChildTrousersJeans"));
        DressingRoom.Serializer.SaveCustomization("Vessa", CustomizationType.Extras, Assets.Get<Skin>("ChildHatCrown"));
        // Switching Vessa off and on makes her put on the clothes that were just saved.
        vessa.Object.Active = false;
        vessa.Object.Active = true;
        Open("Vessa");
        // The dressing room selects Vessa's current clothes when it opens, which mustn't change them.
        Assert.Equal(("dress", "jeans", "crown"), GetWornClothes());
        Choose("ChildHoodie");
        // The hoodie brings shorts, which replace the jeans, but nothing for the head, so the
        // crown stays.
        Assert.Equal(("hoodie", "shorts", "crown"), GetWornClothes());
        Choose("ChildRaincoat");
        Choose("ChildHoodie");
        // The raincoat has a hat that displaced the crown. When the hoodie comes back, the hat
        // goes too and Vessa has bobbles on her head; the crown doesn't return.
        Assert.Equal(("hoodie", "shorts", "bobbles"), GetWornClothes());

        (string?, string?, string?) GetWornClothes() =>
            vessa.Get<Doll>() is { } doll
                ? (doll.GetWornGarment("torso"), doll.GetWornGarment("pants_left"), doll.GetWornGarment("headgear"))
                : default;
    }

    [Fact]
    public void The_dressing_room_marks_other_characters_with_new_clothes()
    {
        WaitForRoom();
        UnlockedItems.Unlock("soup", 6); // enough for a waistcoat that fits children, and a dress for women
        Open("Vessa");
        game.Play("tap DressingRoom/Room/Sheet/Furniture/Next, wait 1");
        Assert.Equal((false, false), (HasDot("Ava"), HasDot("Dad"))); // Vessa's page already shows the new clothes of all children
        Assert.True(HasDot("Mom"));
        // Mom's dot goes out once her new clothes have been shown. Back on Vessa's page, her cell
        // is expected to be gone, as there is nothing left to point to.
        game.Play("""
            tap Faces/CellMom, wait 1, tap DressingRoom/Room/Sheet/Furniture/Next, wait 0.5
            tap Faces/CellVessa, wait 0.5, expect gone Faces/CellMom
            """);

        static bool HasDot(string name) => Cell(name).Child("Child")!.Child("Dot")!.Active;
        static SceneObject Cell(string name) =>
            Scenes.First<CharacterPicker>()!.Object.AllBelow<CharacterPickerButton>().Find(button => button.CharacterId == name)!.Object;
    }

    [Fact]
    public void Stars_unlock_outfits_that_are_announced_once()
    {
        WaitForRoom();
        Open("Vessa");
        // The outfit starts locked; otherwise the stars below would prove nothing.
        Assert.False(ButtonFor("ChildWaistcoat").Toggle.Interactable);
        UnlockedItems.Unlock("soup", 4);
        // Four stars aren't enough yet. The two for salad bring the sum to six, so stars of
        // different collections count together.
        Assert.False(CustomizationDelegate.CharacterHasNewUnlocks("Vessa"));
        UnlockedItems.Unlock("salad", 2);
        // The waistcoat fits children, so Vessa has something new and Dad has not.
        Assert.Equal(
            (true, false),
            (CustomizationDelegate.CharacterHasNewUnlocks("Vessa"), CustomizationDelegate.CharacterHasNewUnlocks("Dad")));
        Choose("ChildWaistcoat");
        Assert.Contains("torso: waistcoat", GetLook("Vessa"));
        game.Run(1.5);
        Assert.Null(GetAnnouncement()); // not while the dressing room is open
        DressingRoom.Dismiss();
        game.Run(1.5);
        Assert.Equal("4 Stars Found", GetAnnouncement()); // the heading keeps the first number until the pop-up is closed
        game.Play("tap NewOutfits/Sheet/Yes, wait 0.5, restart");
        game.Play($"scene {Home}");
        // A seventh star unlocks nothing more. If the earlier announcement hadn't been remembered
        // across the restart, it would appear again now.
        UnlockedItems.Unlock("jam", 1);
        game.Run(2);
        Assert.Null(GetAnnouncement());
        Assert.Empty(game.Problems);
    }

    [Theory]
    [InlineData("Luna", "WomanSpaceSuit", "Mom")]
    [InlineData("Bruno", "ManFlowerShirt", "Dad")]
    public void Only_guests_who_came_in_a_locked_outfit_can_put_it_on(string guest, string outfit, string other)
    {
        WaitForRoom();
        // Adds the guest to the roster as if it had been downloaded, still wearing the outfit that
        // is locked for others.
        Assets.Get<CharacterDataList>("Roster").AddDownloadedCharacter(Assets.Get<SceneObject>(guest).Get<Character>()!);
        // The second turn shows that the guest's privilege doesn't pass to another character of
        // the same size, the third that the guest still has it afterwards.
        foreach (var name in new[] { guest, other, guest })
        {
            Open(name);
            Assert.Equal(name == guest, ButtonFor(outfit).Toggle.Interactable);
            if (name == guest) Choose(outfit);
            DressingRoom.Dismiss();
        }
    }

    [Fact]
    public void An_outfit_stays_unlocked_if_its_stars_were_found_while_a_guest_who_came_in_it_was_dressed()
    {
        WaitForRoom();
        Assets.Get<CharacterDataList>("Roster").AddDownloadedCharacter(Assets.Get<SceneObject>("Bruno").Get<Character>()!);
        Open("Bruno");
        // For Bruno the shirt could be worn before, so the stars change nothing that is visible on
        // his page. They still have to unlock it for good.
        UnlockedItems.Unlock("soup", 8);
        // Dad is opened without closing the dressing room first, so the privilege of Bruno is
        // withdrawn here while the stars must keep their effect.
        Open("Dad");
        Assert.True(ButtonFor("ManFlowerShirt").Toggle.Interactable);
    }

    [Fact]
    public void After_a_switch_in_the_dressing_room_only_the_new_character_is_dressed()
    {
        game.Play("wait 1");
        Open("Vessa");
        // Vessa's look in the room is recorded before the switch, to show later that Ro's clothes
        // didn't end up on her.
        var before = GetLook("Vessa");
        game.Play("tap DressingRoom/Room/Sheet/Furniture/Next, wait 1, tap Faces/CellRo, wait 0.7, expect gone WhoElse");
        // Two choices in a row make sure that the switch has been completed and not just the first
        // outfit went to Ro.
        Choose("ChildPirate");
        Choose("ChildRaincoat");
        // Ro is checked on his preview inside the dressing room, Vessa on the character in the
        // room.
        Assert.Equal(
            ("raincoat", before),
            (DressingRoom.Object.AllBelow<CharacterCustomizer>().Find(static preview => preview.CharacterName == "Ro")!.Get<Doll>()!
                .GetWornGarment("torso"), GetLook("Vessa")));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void Skin_colour_can_be_adjusted_if_only_clothes_were_saved_before()
    {
        WaitForRoom();
        Open("Vessa");
        // Choosing an outfit is what puts Vessa into the clothes file; her skin colour has not
        // been touched at this point.
        Choose("ChildRaincoat");
        game.Play($"restart, scene {Home}");
        WaitForRoom();
        Open("Vessa");
        var before = GetLook("Vessa");
        // The palettes may be on a tab that isn't showing, so hidden objects are searched as well.
        var palette = DressingRoom.Object.AllBelow<ColorSelect>(inactiveToo: true)
            .Find(static palette => palette.customizationType == CustomizationType.SkinColor)!;
        // The section is shown before its slider is moved, as a player would have to do.
        DressingRoom.Object.FindBelow<TabOverlay>()!.ShowSection(palette.Name);
        palette.Slider.Object.FindBelow<Slider>()!.Value -= 0.1f;
        var tanned = GetLook("Vessa");
        // Proves that the slider had an effect, without which the comparison after the restart
        // would be meaningless.
        Assert.NotEqual(before, tanned);
        game.Play($"restart, scene {Home}");
        Assert.Equal(tanned, GetLook("Vessa"));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_new_character_with_the_name_of_a_deleted_one_has_its_own_body_type()
    {
        game.Play("wait 1");
        // Other places still refer to the first friend by this name, so the second friend gets another id.
        foreach (var (silhouette, size, name) in new[]
        {
            ("Woman", CharacterCustomizer.CharacterType.Adult, "Friend1"), ("Boy", CharacterCustomizer.CharacterType.Child, "Friend1-2")
        })
        {
            game.Play($"""
                tap Everybody, wait 1, tap PeoplePage/Panel/New, wait 1
                tap CellPreset_{silhouette}, wait 2, tap Done, wait 1, tap Submit, wait 2.5
                """);
            // Both friends are displayed as Friend1, although the second has the id Friend1-2.
            Assert.Equal("Friend1", ObjectPicker.CharacterInstance!.GetSilhouette(name)!.DisplayName);
            Open(name);
            // The preview has to be found by the id. If the second friend were mixed up with the
            // deleted one, the boy would have the body of an adult.
            Assert.Equal(
                size, DressingRoom.Object.AllBelow<CharacterCustomizer>().Find(preview => preview.CharacterName == name)!.characterType);
            DressingRoom.Dismiss();
            // Deleting the friend frees its displayed name, so the next round is offered Friend1
            // again.
            DIYObjectLibrary.Instance!.GetPresetCharacter(name)!.Get<DIYObject>()!.Delete();
            game.Run(0.5);
        }
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void The_picker_enlarges_only_one_character_after_a_change_of_tab()
    {
        game.Play("wait 1, tap Everybody, wait 1, tap Boys, wait 0.9, tap Hanger, wait 1, tap Girls, wait 1");
        // A scale above 1.1 marks the enlarged cell. If the change of tab left the cell from Boys
        // enlarged, there would be two.
        Assert.Single(Page(), static button => button.DisplayArea.LocalScale.X > 1.1f);
        game.Play("key Escape, wait 1");
        // After Escape a single distinct scale remains, so no cell is still enlarged.
        Assert.Single(Page().Select(static button => button.DisplayArea.LocalScale.X).Distinct());

        static IReadOnlyList<CharacterPickerButton> Page() => ObjectPicker.CharacterInstance!.CharacterPickerButtons;
    }

    [Fact]
    public void The_enlarged_character_of_a_tab_can_be_dressed_after_a_pack_has_brought_others()
    {
        game.Play("wait 1, tap Everybody, wait 1, tap Girls, wait 0.9, tap Hanger, wait 1");
        var page = ObjectPicker.CharacterInstance!;
        // Remembered before the pack arrives, because the new cells may shift the positions in the
        // list.
        var enlarged = page.CharacterPickerButtons.Single(static button => button.DisplayArea.LocalScale.X > 1.1f);
        page.AddDownloadedCharacters(Assets.Get<CharacterDataList>("BoatHousePeople"));
        game.Run(0.5);
        // The Girls tab is still chosen, so the boy from the pack must be listed but hidden.
        Assert.False(page.GetSilhouette("Pelle")!.Object.Active); // a boy
        game.Play("tap Dress, wait 1");
        // Dress has to open the cell that is enlarged on the page, not whichever now has its old
        // position.
        Assert.Equal(enlarged.objectName, CustomizationDelegate.CurrentCharacter);
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_tab_chosen_while_characters_are_still_being_listed_stays_chosen()
    {
        WaitForRoom();
        var page = ObjectPicker.CharacterInstance!;
        // No frame runs from here to the click on the tab, so the tab is chosen before the newly
        // added characters have been dealt with.
        page.AddDownloadedCharacters(Assets.Get<CharacterDataList>("BoatHousePeople"));
        page.Show();
        page.Object.AllBelow<CharacterFilterButton>().Find(static tab => tab.Name == "Girls")!.OnClick();
        game.Run(0.5);
        // Hidden cells are left out, since the filter is free to keep boys in the list as long as
        // they aren't shown.
        Assert.All(
            page.CharacterPickerButtons.Where(static button => button.Object.Active),
            static button => Assert.Equal(CharacterFilterType.CharacterType.Girl, button.CharacterGO!.Get<TypeOfCharacter>()!.Type));
    }

    [Fact]
    public void Deleting_a_character_selects_the_next_one_for_dressing()
    {
        game.Play("wait 1");
        for (var friend = 1; friend <= 2; friend++) game.Play(CreateFriend);
        game.Play("tap Everybody, wait 1, tap Girls, wait 0.9, tap Hanger, wait 1");
        var page = ObjectPicker.CharacterInstance!;
        // The index counts visible cells alone, because the Girls tab hides the others and
        // scrolling goes by what is shown.
        page.ScrollCharacter(page.CharacterPickerButtons.Where(static button => button.Object.Active).ToList()
            .FindIndex(static button => button.CharacterName == "Friend1"));
        game.Run(1);
        page.OnDeleteButton();
        game.Play("wait 0.5, tap Farewell/Sheet/Yes, wait 1");
        // Expects exactly one enlarged cell, and that it has moved on from the deleted Friend1 to
        // Friend2.
        Assert.Equal(
            "Friend2", Assert.Single(page.CharacterPickerButtons, static button => button.DisplayArea.LocalScale.X > 1.1f).CharacterName);
        page.OpenCustomizationMenu();
        game.Run(1);
        // The preview shows whom the dressing room really opened, which could differ from the
        // enlarged cell.
        Assert.Contains(DressingRoom.Object.AllBelow<CharacterCustomizer>(), static preview => preview.CharacterName == "Friend2");
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_new_character_with_the_name_of_a_deleted_one_can_be_dressed()
    {
        game.Play($"wait 1, {CreateFriend}");
        var page = ObjectPicker.CharacterInstance!;
        // Asks for deletion on the cell itself, so the picker needn't be scrolled to it first.
        page.CharacterPickerButtons.Single(static button => button.CharacterName == "Friend1").ShowDeleteConfirmation();
        game.Play($"""
            wait 0.5, tap Farewell/Sheet/Yes, wait 1, {CreateFriend}, tap Everybody
            wait 1, tap Girls, wait 0.9, tap Hanger, wait 1
            """);
        // Looks for the displayed name this time, because the new friend's CharacterName is
        // Friend1-2.
        page.ScrollCharacter(page.CharacterPickerButtons.Where(static button => button.Object.Active).ToList()
            .FindIndex(static button => button.DisplayName == "Friend1"));
        game.Run(1);
        page.OpenCustomizationMenu();
        game.Run(1);
        Assert.Contains(DressingRoom.Object.AllBelow<CharacterCustomizer>(), static preview => preview.CharacterName == "Friend1-2");
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_found_token_unlocks_an_outfit_and_does_not_return()
    {
        game.Play("scene Serialized_MagicRoom, wait 1, tap FairyToken, wait 2");
        Assert.Equal("Outfit Token Found", GetAnnouncement());
        // The token has to be gone at once, and also when the same place is loaded again after the
        // restart.
        game.Play("""
            expect gone FairyToken, tap NewOutfits/Sheet/Yes, wait 0.5, restart
            scene Serialized_MagicRoom, expect gone FairyToken
            """);
        Open("Vessa");
        // The fairy outfit is chosen after the restart, so its unlocking must have been saved
        // together with the token.
        Choose("ChildFairy");
        Assert.Equal("fairy", Scenes.First<CharacterCustomizer>()!.Get<Doll>()!.GetWornGarment("torso"));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void The_arrow_to_new_clothes_does_not_scroll_beyond_the_last_row()
    {
        // The token unlocks an outfit, which gives the arrow a row to scroll to.
        game.Play("scene Serialized_MagicRoom, wait 1, tap FairyToken, wait 2, tap NewOutfits/Sheet/Yes, wait 0.5");
        Open("Vessa");
        var clothes = Scenes.First<OutfitTabSection>()!;
        clothes.ScrollToNextNewOutfitRow();
        // Taken straight after the scroll. If the list had gone past its end, it would have to
        // move back during the following second, and the positions would differ.
        var position = clothes.SectionItemsParent.Position;
        game.Run(1);
        Assert.Equal(position, clothes.SectionItemsParent.Position);
    }

    [Fact]
    public void A_haircut_is_saved_while_the_character_is_still_in_the_machine()
    {
        game.Play("scene Serialized_Bathroom, wait 1");
        var machine = Scenes.First<HairStyleMachine>()!;
        // Nina is put into the machine by code and stays there, so nothing that happens on leaving
        // it can be what saves her hair.
        Scenes.All<Character>().Find(static person => person.GetName() == "Nina")!.Get<Snappable>()!
            .SetSnapPoint(machine.Object.FindBelow<SnapPoint>()!, false);
        game.Run(1);
        // The picker is opened and scrolled to Nina beforehand, so that her cell exists with the
        // old haircut and has to be updated.
        ObjectPicker.CharacterInstance!.Show();
        game.Play("wait 0.5, scroll CellNina, wait 0.5");
        // The button changes the haircut and the drop animation follows; the run after it gives
        // the animation time to finish.
        machine.OnRightButtonPressed();
        machine.PlayDropAnimation();
        game.Run(2.5);
        Assert.Contains("hair_front: long", GetLook("Nina"));
        // Nina's cell in the character picker shows the haircut as well.
        Assert.Equal("long", ObjectPicker.CharacterInstance.GetSilhouette("Nina")!.CharacterGO!.Get<Doll>()!.GetWornGarment("hair_front"));
        // A restart without taking Nina out of the machine shows that the haircut was already
        // stored.
        game.Play("restart, scene Serialized_Bathroom");
        Assert.Contains("hair_front: long", GetLook("Nina"));
        Assert.Empty(game.Problems);
    }

    [Fact]
    public void A_potion_held_over_the_hair_dyes_it_permanently()
    {
        WaitForRoom();
        var vessa = Scenes.All<Character>().Find(static person => person.GetName() == "Vessa")!;
        var potion = Assets.Get<SceneObject>("PinkPotion");
        // The potion starts 3 to the left of Vessa and nearer to the viewer, away from her hair
        // until the script moves it there.
        potion.Copy(vessa.Object.Position + new Vector3(-3, 0, -1)).Get<Draggable>()!.Spawned();
        game.Play("wait 1, press PinkPotion, move Vessa/curls, wait 1, release, wait 1");
        // GetLook contains the hair colour as hex digits, so the dye shows up in its text.
        Assert.Contains("F58FB8", GetLook("Vessa"));
        game.Play($"restart, scene {Home}");
        Assert.Contains("F58FB8", GetLook("Vessa"));
    }

    [Fact]
    public void The_doll_on_the_wall_keeps_its_clothes_and_hair_after_a_restart()
    {
        game.Play("scene Serialized_Bedroom, wait 1");
        // Two taps on Clothes and one on HairCut lead to the raincoat and pigtails expected below.
        foreach (var part in new[] { "Clothes", "Clothes", "HairCut" })
            Scenes.All<Serializer>()[0].Object.Child(part)!.Get<Tappable>()!.Tap();
        // The change of place is checked before the restart, so a failure tells which of the two
        // loses the clothes.
        game.Play($"scene {Home}, scene Serialized_Bedroom");
        Assert.Equal(("raincoat", "pigtails"), GetWornClothes());
        game.Play("restart, scene Serialized_Bedroom");
        Assert.Equal(("raincoat", "pigtails"), GetWornClothes());
        Assert.Empty(game.Problems);

        // Looks the doll up anew at each call, since loading the scene replaces its objects.
        // Without a Doll, it returns nulls and the comparison fails with a readable message.
        static (string?, string?) GetWornClothes() =>
            Scenes.All<Serializer>()[0].Get<Doll>() is { } doll
                ? (doll.GetWornGarment("torso"), doll.GetWornGarment("hair_front"))
                : default;
    }

    /// <summary>
    /// The cases are a missing list, empty entries and a null garment, two entries for one
    /// character, and a file that breaks off. Vessa falls back to her dress, except with two
    /// entries, where the later one wins: the pirate costume and not the hoodie.
    /// </summary>
    [Theory]
    [InlineData("{\"list\":null}", "dress")]
    [InlineData("{\"list\":[null,{\"id\":null},{\"id\":\"Vessa\",\"t\":null,\"sc\":\"#F2B88F\"}]}", "dress")]
    [InlineData("{\"list\":[{\"id\":\"Vessa\",\"t\":\"ChildHoodie\"},{\"id\":\"Vessa\",\"t\":\"ChildPirate\"}]}", "pirate")]
    [InlineData("{\"list\":[{\"id\":\"Vessa\",\"t\":\"ChildHoodie\"", "dress")]
    public void Characters_stay_dressed_if_the_clothes_file_is_damaged(string file, string torso)
    {
        WaitForRoom();
        // Written before the restart, because the damaged file has to be met while the game loads.
        File.WriteAllText(Path.Combine(game.DataFolder, CustomizationSerializer.STORAGE_FILE_NAME), file);
        game.Restart();
        game.Play($"scene {Home}");
        WaitForRoom();
        Assert.Contains($"torso: {torso}", GetLook("Vessa"));
        // A missing colour must not be taken as black; 000000 in the text would mean skin or hair
        // had turned black.
        Assert.DoesNotContain("000000", GetLook("Vessa"));
        Open("Vessa");
        // Reading a damaged file isn't enough: a new choice also has to be saved and survive
        // another restart.
        Choose("ChildRaincoat");
        game.Restart();
        game.Play($"scene {Home}");
        WaitForRoom();
        Assert.Contains("torso: raincoat", GetLook("Vessa"));
    }

    /// <summary>Calls a check with the areas of hair and headgear, for each haircut with an outfit. The y axis points down.</summary>
    private static void CheckHair(string figure, string haircuts, string outfit, Action<Bounds, Bounds> check) =>
        Assert.All(Assets.Get<SkinsDB>(haircuts).Skins, haircut =>
        {
            // The garments of outfit and haircut are put on the figure together, so their pictures
            // share one coordinate system and can be compared.
            var pictures = Rig.Current.Find(figure).GetLimbPictures(Assets.Get<Skin>(outfit).Wear.Concat(haircut.Wear));
            // A haircut can consist of several limbs, such as hair_front, and each is checked on
            // its own against the headgear.
            foreach (var hair in pictures.Where(static picture => picture.Limb.StartsWith("hair", StringComparison.Ordinal)))
                check(GetArea(hair), GetArea(pictures.Find(static picture => picture.Limb == "headgear")));

            // Corner is the upper left point of the picture, so adding its size gives the lower
            // right one.
            static Bounds GetArea(LimbPicture picture) => new(picture.Corner, picture.Corner + picture.Picture.Size);
        });

    /// <summary>
    /// The dressing room must be open and list the outfit. The frame afterwards lets the clothes
    /// change before a test looks at them.
    /// </summary>
    private void Choose(string skin)
    {
        ButtonFor(skin).Select();
        game.RunFrame();
    }

    /// <summary>
    /// Searches what the dressing room lists for the current character, so the same outfit has to
    /// be looked up again after a switch. The result is null for an outfit that isn't listed.
    /// </summary>
    private static OutfitSelectButton ButtonFor(string skin) =>
        DressingRoom.Object.AllBelow<OutfitSelectButton>().Find(button => button.OutfitSkin.Name == skin)!;

    /// <summary>The text of the pop-up for new outfits, or null if there is none.</summary>
    private static string? GetAnnouncement() => Scenes.First<OutfitUnlockPopup>()!.Object.FindBelow<TextTemplate>()?.Get<Label>()!.Text;

    /// <summary>
    /// Makes one change in the way a player would, or directly for single pieces, and then checks
    /// that the copies of the character agree. The given Random makes the sequence repeatable. The
    /// dressing room has to be open for the named character.
    /// </summary>
    private void MakeRandomChoice(string name, Random random)
    {
        // Finds the character in the room as well as its preview in the dressing room, since both
        // carry the same name.
        var customizers = Scenes.All<CharacterCustomizer>().FindAll(customizer => customizer.CharacterName == name);
        switch (random.Next(5))
        {
            // Two of the five numbers lead here, so outfits are chosen twice as often as any other
            // kind of change.
            case 0 or 1:
                // Outfits on tabs that aren't showing are included, but not buttons that are
                // switched off themselves or locked, which a player couldn't press.
                var buttons = DressingRoom.Object.AllBelow<OutfitSelectButton>(inactiveToo: true)
                    .FindAll(static button => button.Object.Active && button.Toggle.Interactable);
                buttons[random.Next(buttons.Count)].Select();
                break;
            case 2:
                var colors = DressingRoom.Object.AllBelow<ColorSelectButton>(inactiveToo: true);
                colors[random.Next(colors.Count)].Select();
                break;
            case 3:
                var palettes = DressingRoom.Object.AllBelow<ColorSelect>(inactiveToo: true);
                var palette = palettes[random.Next(palettes.Count)];
                DressingRoom.Object.FindBelow<TabOverlay>()!.ShowSection(palette.Name);
                // Moves the slider by -0.5 up to just under 0.5, so colours get both lighter and
                // darker over a series of choices.
                palette.Object.FindBelow<Slider>()!.Value += random.NextSingle() - 0.5f;
                break;
            default: // single pieces can't be chosen in the dressing room
                var type = random.GetItems([CustomizationType.Pants, CustomizationType.Shoes, CustomizationType.Extras], 1)[0];
                // The available pieces come from the character's own data, so they fit its body.
                var skins = customizers[0].CharacterCustomizationData!.GetSkinsDB(type)!.Skins;
                var skin = skins[random.Next(skins.Count)];
                // The piece is put on every copy and saved by hand, because no button does both
                // here.
                foreach (var customizer in customizers) customizer.SetSkin(skin, type);
                DressingRoom.Serializer.SaveCustomization(name, type, skin);
                break;
        }
        game.RunFrame();
        // All copies must look alike after one frame. More than one distinct text would mean that
        // room and preview have drifted apart.
        Assert.Single(Scenes.All<CharacterCustomizer>().FindAll(customizer => customizer.CharacterName == name)
            .Select(static customizer => GetLook(customizer)).Distinct());
    }

    /// <summary>
    /// Also switches to another character if the dressing room is already open. The check at the
    /// end stops a test early if the room isn't ready half a second later.
    /// </summary>
    private void Open(string name)
    {
        CustomizationDelegate.SelectCharacterFromObjectPicker(name);
        game.Run(0.5);
        Assert.True(DressingRoom.IsReady && Foreground.IsTaken);
    }

    private void WaitForRoom()
    {
        game.Play("wait 1"); // until the room accepts input
        game.RunFrame();
    }

    /// <summary>
    /// Reads the character in the current place, not its preview, and fails if nobody there has the
    /// name.
    /// </summary>
    private static string GetLook(string name) =>
        GetLook(Scenes.All<Character>().Find(person => person.GetName() == name)!.Get<CharacterCustomizer>()!);

    /// <summary>Returns what each limb wears, and the colours of skin and hair.</summary>
    private static string GetLook(CharacterCustomizer person)
    {
        var doll = person.Get<Doll>()!;
        // Hidden limbs are included, so the text doesn't depend on what is showing at the moment.
        // Limbs without a garment are left out, and the order follows the objects below the
        // character.
        var clothes = person.Object.AllBelow<Sprite>(inactiveToo: true).Select(static sprite => sprite.Name)
            .Where(limb => doll.GetWornGarment(limb) is not null).Select(limb => $"{limb}: {doll.GetWornGarment(limb)}");
        // Skin comes before hair at the end, as in "torso: raincoat, F2B88F, F58FB8", so a changed
        // colour alters the text as much as a changed garment.
        return string.Join(", ", [.. clothes, doll.GetColor("skin").ToHex(), doll.GetColor("hair").ToHex()]);
    }
}
