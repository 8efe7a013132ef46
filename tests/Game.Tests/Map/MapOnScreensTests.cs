/*
 * Checks that the map's pages fit the window and that the camera sits where it should at various
 * window sizes and after a resize. A test starts its own FullGame, drives it with comma-separated
 * commands through Play, and calls Resize in between where the window has to change. What the
 * commands can't express is read from the running game afterwards, through Camera.Main, Scenes or
 * FullGame.Get. Pages are 17.8 wide, so the expected camera positions are multiples of that,
 * shifted at the map's two ends when the window is wider than a page.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Engine.Storage;
using Game.App.Storing;
using Game.Guided;
using Game.Tests.App;

namespace Game.Tests.Map;

public sealed class MapOnScreensTests
{
    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1280, 800)]
    [InlineData(1920, 1080)]
    [InlineData(2560, 1080)]
    public void All_places_of_a_map_page_are_visible_at_every_window_size(int width, int height)
    {
        using var town = new FullGame(new Vector2(width, height));
        town.Play("scene Main");
        for (var page = 1; page <= 5; page++)
        {
            // Read anew on each page, because turning the page moves the camera and with it the
            // view.
            var view = Camera.Main!.View;
            // Buttons on other pages are disabled, so this leaves the places of the current page.
            // The box is needed for the comparison of bounds below.
            var places = Scenes.All<Button>().FindAll(static button => button.Enabled && button.Get<Box>() is not null);
            foreach (var place in places)
            {
                var area = place.Get<Box>()!.Bounds;
                Assert.True(
                    area.Min.X > view.Min.X && area.Max.X < view.Max.X && area.Min.Y > view.Min.Y && area.Max.Y < view.Max.Y,
                    $"{place.Name} is cut off");
            }
            // Both ends are included. The lower bound also keeps the test from passing on a page
            // where no place was found and the loop checked nothing.
            Assert.InRange(places.Count, 2, 5); // up to four places and a sign
            if (page < 5) town.Play("tap ToRight, wait 0.3");
        }
    }

    [Fact]
    public void The_camera_stays_on_the_current_map_page_when_the_window_is_resized()
    {
        // A view this wide shows more than one page, so the camera moves inwards by 2.95 at the
        // map's ends: 0 + 2.95 on the first page, and 4 × 17.8 − 2.95 = 68.25 on the fifth. In the
        // narrower window the shift is gone, which gives 0 and 71.2.
        using var town = new FullGame(new Vector2(2560, 1080));
        town.Play("scene Main, expect Camera at 2.95 0");
        town.Game.Resize(new Vector2(1024, 768));
        town.Play("expect Camera at 0 0, tap ToRight, tap ToRight, tap ToRight, tap ToRight, wait 0.3, expect Camera at 71.2 0");
        town.Game.Resize(new Vector2(2560, 1080));
        town.Play("expect Camera at 68.25 0");
    }

    /// <summary>
    /// The first case resizes while the plan is open and closes it afterwards. The second presses
    /// Escape first and resizes 0.3 seconds later. The pieces are joined to other commands with
    /// commas, so neither brings its own at the joint.
    /// </summary>
    [Theory]
    [InlineData("wait 1", "key Escape")]
    [InlineData("wait 1, key Escape, wait 0.3", "expect gone Plan/Sheet")]
    public void The_whole_map_page_is_visible_if_the_window_was_resized_during_the_plan(string before, string after)
    {
        using var town = new FullGame();
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Introduction);
        Settings.SetFlag("displayed_grandmablueprint_unlock_animation", true);
        town.Play("scene Main, tap ToRight, wait 0.3, tap Grandma, " + before);
        town.Game.Resize(new Vector2(1024, 768));
        town.Play(after + ", wait 1, expect gone Plan/Sheet");
        // 17.8 is the width of one page, so the view has to span exactly a page again once the
        // plan is gone.
        Assert.Equal(17.8f, Camera.Main!.View.Size.X, 0.001);
    }

    [Fact]
    public void Tapping_a_place_on_the_next_map_page_first_turns_to_that_page()
    {
        // The first page reaches from −8.9 to 8.9. With its left edge at −8.9 and the camera at
        // 2.95, the view ends at 14.8, so 5.9 units of the second page can be seen and tapped.
        using var town = new FullGame(new Vector2(2560, 1080));
        TutorialSerializer.SaveTutorialCompleted(TutorialManager.Tutorials.Introduction); // before that, grandma's house has no plan
        Settings.SetFlag("displayed_grandmablueprint_unlock_animation", true);
        // The first page ends at the map's edge, so more of the second one is visible.
        town.Play("""
            scene Main, expect Camera at 2.95 0, tap Grandma, wait 0.3, expect gone Plan/Sheet
            expect Camera at 17.8 0, tap Grandma, expect visible Plan/Sheet/House
            """);
        // A swipe that begins on a place of the next page turns one page, not two.
        town.Play("""
            tap Plan/Sheet/Sign, tap ToLeft, wait 0.3, press Grandma, wait 0.1
            move screen 600 500, wait 0.2, release, wait 0.3, expect Camera at 17.8 0
            """);
    }

    [Theory]
    [InlineData(1024, 768)]
    [InlineData(1280, 720)]
    public void The_hand_at_the_name_of_the_first_own_place_does_not_cover_why_a_name_is_refused(int width, int height)
    {
        using var town = new FullGame(new Vector2(width, height));
        town.Play("scene Main, tap ToScenes, wait 0.7, tap New, wait 1, type Zoé, wait 0.2");
        // Both bounds are read only after the name was typed and 0.2 seconds have passed, so they
        // belong to the moment at which the refusal is to be read.
        var hand = FullGame.Get<Image>("Hand").Bounds;
        Assert.False(hand.Overlaps(FullGame.Get<Label>("Error").Bounds));
    }
}
