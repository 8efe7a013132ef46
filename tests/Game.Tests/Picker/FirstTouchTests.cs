/*
 * Plays scripted finger movements in a running playroom and checks where items, characters and
 * cards end up. xUnit creates the class anew for each test case, so the playroom built with it is
 * never shared; the constructor waits until the place is ready, and Dispose closes it. A test
 * plays text commands or moves the pointer itself, lets time pass so that movements can finish,
 * and then compares positions. Positions come in world units and in pixels, so the camera converts
 * between them before a comparison. FindItem and Resize serve several tests.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Characters;
using Game.Characters.Wardrobe;
using Game.Picker;
using Game.Tests.Behaviours;
using Game.WorldModel;

namespace Game.Tests.Picker;

/// <summary>Tests the catalogue with the imprecise touches of small children, who tremble, press for too long or tap twice.</summary>
public sealed class FirstTouchTests : IDisposable
{
    private const string House = "Serialized_DIY_House_EmptyHouse";

    private readonly Playroom room = new(House, Playroom.GameContent);

    public FirstTouchTests() => room.WaitForRoom();

    public void Dispose() => room.Dispose();

    /// <summary>
    /// The offsets are added to the pointer's position after the press, and the last number is how
    /// long the finger then stays down. The third case of bread, for example, moves 15 to the right
    /// and 15 down and lifts the finger after 0.1.
    /// </summary>
    [Theory]
    [InlineData("Things", "Bread", 0, 22, 0.1)]
    [InlineData("Things", "Bread", -22, 0, 0.1)] // far enough to pull it out of its cell, but not out of the catalogue
    [InlineData("Things", "Bread", 15, -15, 0.1)]
    [InlineData("Everybody", "Ava", 22, 0, 0.1)]
    [InlineData("Everybody", "Ava", 0, -22, 0.1)]
    [InlineData("Everybody", "Ava", 3, 2, 0.6)] // held for so long that the character is already under the finger
    public void A_tap_with_a_trembling_finger_brings_the_item_or_character_into_view(
        string button, string name, float across, float up, double held)
    {
        // The script ends with the finger still down, so the move and the release below belong to
        // the same touch.
        room.Play($"tap {button}, wait 0.8, press Cell{name}, wait 0.05");
        room.MoveTo(Pointer.Position + new Vector2(across, up));
        room.Run(held);
        room.Release();
        room.Run(1.5);
        // This also proves that the touch brought exactly one item, because FindItem throws if
        // there is none or more than one.
        var item = FindItem(name);
        var pixel = Camera.Main!.WorldToScreen(item.Position.Flat());
        Assert.InRange(pixel.X, 0, button == "Things" ? 740 : 1280); // beside the catalogue
        Assert.InRange(pixel.Y, 0, 400); // below the page
        Assert.False(item.Child("Foot/Below")!.Active, "The shadow of a held item is still visible");
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(2, 0.2, 0.4)]
    [InlineData(4, 0.1, 0.2)]
    public void Several_taps_in_a_row_call_a_character_or_send_it_home_like_a_single_tap(int tapCount, double duration, double pause)
    {
        room.Play("tap Everybody, wait 0.8");
        // The number of taps is even, so a character that switched at each tap would end where it
        // began. With two taps in the first round, Ava would be called and sent home again, and
        // the first expectation would fail. Both cases take the same time per round: 2 × 0.6 and 4
        // × 0.3 are 1.2.
        foreach (var expected in new[] { "visible", "gone" })
        {
            for (var i = 0; i < tapCount; i++) room.Play($"press CellAva, wait {duration}, release, wait {pause}");
            room.Play($"wait 1, expect {expected} Ava");
        }
    }

    [Fact]
    public void Two_quick_taps_bring_back_a_character_that_is_on_its_way_home()
    {
        // The script has no wait after the drag to the card, so the taps begin before Ava has had
        // time to get home.
        room.Play("tap Everybody, wait 0.8, tap CellAva, wait 1.5, drag Ava to CellAva");
        for (var i = 0; i < 2; i++) room.Play("press CellAva, wait 0.2, release, wait 0.2");
        room.Play("wait 1, expect visible Ava");
    }

    [Fact]
    public void Two_quick_taps_bring_a_character_from_another_place()
    {
        // The catalogue is opened after the second change of place, so Mom has to appear in the
        // cafe. Her card is scrolled into view first because the press needs a card that can be
        // reached.
        room.Play("scene Serialized_Home, wait 1, scene Serialized_Cafe, wait 1, tap Everybody, wait 0.8, scroll CellMom, wait 0.5");
        for (var i = 0; i < 2; i++) room.Play("press CellMom, wait 0.1, release, wait 0.2");
        room.Play("wait 1, expect visible Mom");
    }

    [Fact]
    public void Items_can_be_dragged_out_of_the_catalogue_but_not_dropped_behind_the_catalogue()
    {
        // Drags the apple more downwards than sideways.
        room.Play("tap Things, wait 0.8, press CellApple, wait 0.05, move 0.5 0, wait 0.1, move -5 -3.5, wait 0.2, release, wait 1.5");
        var apple = FindItem("Apple");
        var ball = FindItem("Football");
        // The last move went to -5, so the apple may lie at most 1 away from where the finger let
        // go.
        Assert.InRange(apple.Position.X, -6, -4);
        // The first move takes the ball away from its spot, the second carries it back to the
        // right before the release. Its final position is checked against the same limit of 740
        // pixels that holds for tapped items.
        room.Play("press Football, move -5 -1, wait 0.1, move 1 1, wait 0.3, release, wait 1.5");
        Assert.InRange(Camera.Main!.WorldToScreen(ball.Position.Flat()).X, 0, 740);

        // The ball lies still at the edge of the view. Nothing is being carried there, so the view mustn't scroll.
        var edge = ball.Position.X + Camera.Main!.View.Size.X / 2 - 0.1f;
        // Puts the ball 0.1 inside the left border of the view. With the ball at -3 and a view 16
        // wide, the camera goes to -3 + 8 - 0.1 = 4.9, and the border lies at 4.9 - 8 = -3.1.
        Camera.Main.Object.Position = Camera.Main.Object.Position with { X = edge };
        room.Run(1);
        Assert.Equal(edge, Camera.Main.Object.Position.X, 0.01f);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void An_item_from_the_catalogue_stays_in_the_hand_when_another_finger_taps()
    {
        room.Play("tap Things, wait 0.8");
        room.DragAfterOtherFingerTaps(Camera.Main!.WorldToScreen(Scenes.Named("CellApple")!.Position.Flat()), new Vector2(300, 300));
        // No release comes before this check, so the helper has to return while the first finger
        // is still holding the apple.
        Assert.True(FindItem("Apple").Get<Draggable>()!.IsBeingDragged);
    }

    [Fact]
    public void An_item_flung_behind_the_catalogue_comes_back_into_view()
    {
        var cup = room.Put("Cup", -5, -3.5f);
        room.Play("tap Things, wait 1");
        // The target is a pixel to the right of 740, where the catalogue is, and is converted
        // because Fling is given a place in the world.
        room.Fling(cup, Camera.Main!.ScreenToWorld(new Vector2(1100, 300)));
        room.Run(1.5);
        // The lower limit matters too: the cup should stop beside the catalogue instead of flying
        // back across the room.
        Assert.InRange(Camera.Main.WorldToScreen(cup.Position.Flat()).X, 500, 740);
    }

    [Fact]
    public void A_character_dragged_mostly_sideways_out_of_the_page_follows_the_finger()
    {
        room.Play("""
            tap Everybody, wait 0.8, press CellAva, wait 0.05, move screen 460 110
            wait 0.05, move screen 900 360, wait 0.2, release, wait 1.5
            """);
        // The finger lets go at 900, so the range allows Ava to stand up to 100 to the left or 50
        // to the right of it.
        Assert.InRange(Camera.Main!.WorldToScreen(FindItem("Ava").Position.Flat()).X, 800, 950);
        Assert.Empty(room.Problems);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(2400, 1000)]
    public void The_last_visible_character_card_is_cut_in_half_at_every_window_size(int width, int height)
    {
        Resize(width, height);
        room.Play("tap Everybody, wait 0.8");
        var cards = ObjectPicker.CharacterInstance!.CharacterPickerButtons;
        var list = cards[0].FindAbove<ScrollView>()!.Object;
        var end = Frame.Of(list).Area.Max.X;
        // Takes the origin of a card into the world and from there into the list's coordinates,
        // where the right border is known. A card counts as cut in half if its origin is less than
        // 1 from that border: with the border at 500, 499.4 passes and 498 doesn't.
        Assert.Contains(cards, card => MathF.Abs((card.Object.ToWorld * list.FromWorld).Translation.X - end) < 1);
    }

    [Theory]
    [InlineData(1280, 720)]
    [InlineData(1024, 768)]
    [InlineData(1680, 720)]
    public void Called_characters_do_not_stand_in_front_of_each_other(int width, int height)
    {
        Scenes.Load("Serialized_Home");
        // The constructor waited for the house, so the newly loaded place needs a wait of its own.
        room.WaitForRoom();
        Resize(width, height);
        room.Play("tap Everybody, wait 0.6");
        foreach (var name in (string[])["Ava", "Emma", "Lena", "Maya", "Grandma", "Grandpa"])
            room.Play($"scroll Cell{name}, wait 0.5, tap Cell{name}, wait 1.5");
        var view = Camera.Main!.View;
        var positions = Scenes.All<Character>()
            .FindAll(character => character.Object.IsActive && view.Contains(character.Object.Position.Flat()))
            .Select(static character => character.Object.Position.X).Order().ToList();
        // Six characters were called, so at least one more must be in view. The count also keeps
        // the next check from passing on a list that is too short to compare.
        Assert.True(positions.Count >= 7);
        // Pairs each position with its right neighbour: 1, 2.5 and 4 give (1, 2.5) and (2.5, 4),
        // with gaps of 1.5. Sorting beforehand makes it enough to compare neighbours.
        Assert.All(positions.Zip(positions.Skip(1)), static pair => Assert.True(pair.Second - pair.First > 1, $"{pair}"));
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void A_character_sent_home_from_a_page_without_its_card_is_not_drawn_behind_others_later()
    {
        room.Play("tap Everybody, wait 0.8, tap CellAva, wait 1.5, tap PeoplePage/Panel/Family/Babies, wait 0.5");
        // Ava has to be looked up before the drag, because FindItem ignores inactive objects and
        // would throw once she has gone home.
        var ava = FindItem("Ava");
        room.Drag(ava, ava.Position.Flat() with { Y = 1 });
        Assert.False(ava.Active);
        Assert.Equal(0, ava.Get<SortingGroup>()!.Order);
    }

    [Fact]
    public void A_first_tap_enlarges_a_character_card_and_a_second_opens_the_dressing_room()
    {
        room.Play("tap Everybody, wait 0.6, tap Hanger, wait 0.9, tap CellEmma, wait 0.6");
        var enlarged = ObjectPicker.CharacterInstance!.CharacterPickerButtons
            .Where(static button => button.DisplayArea.LocalScale.X > 1.1f);
        // Only one card may be larger than 1.1 times its normal size, and it must be the tapped
        // one. The query runs here, before the second tap changes the page.
        Assert.Equal("Emma", Assert.Single(enlarged).CharacterName);
        room.Play("tap CellEmma, wait 0.8, expect visible DressingRoom/Room/Sheet/Furniture/Next");
        Assert.Equal("Emma", CharacterCustomizationMenu.Instance!.CustomizationDelegate.CurrentCharacter);

        // There is nobody else to dress, so the arrow leads back to the clothes, and then out.
        room.Play("""
            tap DressingRoom/Room/Sheet/Furniture/Next, wait 0.6, expect visible WhoElse
            tap DressingRoom/Room/Sheet/Back, wait 0.6, expect gone WhoElse, expect visible OutfitButton
            """);
        room.Play("tap DressingRoom/Room/Sheet/Back, wait 0.6, expect gone DressingRoom/Room/Sheet");
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Loading_another_place_closes_the_dressing_room()
    {
        room.Play("tap Everybody, wait 0.6, tap Hanger, wait 0.9, tap Dress, wait 0.8, expect visible DressingRoom/Room/Sheet");
        // Loads the place from code while the dressing room is open, so nothing has been tapped to
        // close it first.
        new SceneObject("Link").Add<SceneNavigator>().LoadScene("Serialized_Home");
        room.Play("expect scene Serialized_Home");
        room.WaitForRoom();
        room.Play("wait 0.5, expect gone DressingRoom/Room/Sheet");
        // A hidden sheet isn't enough: the foreground must have been given back as well.
        Assert.False(Foreground.IsTaken);
        Assert.Empty(room.Problems);
    }

    [Fact]
    public void Widening_the_window_shows_all_character_cells_that_fit()
    {
        Resize(1024, 768);
        room.Play("tap Everybody, wait 0.6");
        // The page is already open when the window grows, so it has to show further cells without
        // being opened again.
        Resize(2000, 720);
        room.Run(0.2);
        var list = ObjectPicker.CharacterInstance!.Object.FindBelow<ScrollView>()!.Object;
        // The frame of the list is converted to world coordinates because the positions of the
        // buttons are compared with it there.
        var area = Bounds.Around(Frame.Of(list).Area, list.ToWorld);
        Assert.All(
            ObjectPicker.CharacterInstance.CharacterPickerButtons.Where(button => area.Contains(button.Object.Position.Flat())),
            static button => Assert.True(button.Child.IsActive, button.CharacterName));
    }

    [Fact]
    public void The_character_to_dress_stays_in_the_middle_when_the_window_is_resized()
    {
        Resize(1024, 768);
        room.Play("tap Everybody, wait 0.6, tap Hanger, wait 0.9, tap CellEmma, wait 0.6");
        var emma = Scenes.Named("CellEmma")!;
        // The window first grows beyond its initial width and then shrinks below it, so Emma must
        // be centred anew in both directions.
        foreach (var width in (int[])[1700, 960])
        {
            Resize(width, 720);
            Assert.Equal(Camera.Main!.View.Center.X, emma.Position.X, 0.05);
        }
    }

    /// <summary>
    /// Finds the one active draggable object of that name. Inactive ones are skipped, and Single
    /// throws if none or several are left, so a missing or doubled item fails the test at once.
    /// </summary>
    private static SceneObject FindItem(string name) =>
        Scenes.All<Draggable>().Single(item => item.Object.Name == name && item.Object.IsActive).Object;

    private void Resize(int width, int height)
    {
        room.Resize(new Vector2(width, height));
        // Gives the layout time to follow the new size before a test measures it.
        room.Run(0.2);
    }
}
