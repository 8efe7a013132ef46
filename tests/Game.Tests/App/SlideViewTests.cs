/*
 * Drives paged scroll views through a small game whose scene is written here. The constructor
 * builds that game anew for each test case and keeps the slide view and the scroll view of Book,
 * which are two components of one object. Tests set the scroll position or velocity, play gestures
 * or call the view, then run frames, because the view needs them to react. Afterwards they compare
 * the current page, the scroll position and the lit dots, which have to agree.
 */
using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Game.App.Screens;
using Trellum.UI;

namespace Game.Tests.App;

public sealed class SlideViewTests : IDisposable
{
    /// <summary>
    /// SmallGame puts this text inside braces and adds its own templates after a comma, so it has
    /// neither outer braces nor a trailing comma. In a page, the object Seen records the events: it
    /// becomes active when the page is shown and inactive when it is dismissed.
    /// </summary>
    private const string Templates = """
        "Dot": { "size": [20, 20], "Image": {}, "SlideViewScrollCircle": { "activeColor": "#FFD35C" } },
        "Photo": { "size": [800, 500], "ImageSlide": { "image": "#" }, "Image": {} },
        "page": {
          "size": [800, 500], "Image": {}, "Slide": { "onShowEvent": ["#Seen Activate"], "onDismissEvent": ["#Seen Deactivate"] },
          "#Seen": { "active": false }
        },
        "slides": {
          "size": [800, 500], "Image": {}, "ScrollView": { "content": "#Pages", "horizontal": true, "vertical": false },
          "HorizontalSlideView": { "slideCircleParent": "#Dots", "slideCircleTemplate": "Dot" },
          "#Pages": { "Row": {} },
          "#Dots": { "anchor": "bottom", "at": [0, -40], "Row": {} }
        }
        """;

    /// <summary>
    /// Five pages in Book put the resting positions at 0, 0.25, 0.5, 0.75 and 1. Album starts
    /// without pages, since SlidesCreator makes them from pictures, and Tutorial stays inactive
    /// until its test activates it.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Book": {
              "extends": "slides",
              "#Pages": {
                "#One": { "extends": "page" }, "#Two": { "extends": "page" }, "#Three": { "extends": "page" },
                "#Four": { "extends": "page" }, "#Five": { "extends": "page" }
              }
            },
            "#Viewer": {
              "Trellum.UI.Overlay": { "root": "#Album" },
              "SlidesCreator": { "slideView": "#Album", "slideTemplate": "Photo", "destroyAllOnDismiss": true },
              "#Album": { "extends": "slides", "active": false }
            },
            "#Tutorial": {
              "active": false, "OneByOneSlideView": { "slides": ["#First", "#Second", "#Third"], "nextButton": "#Next" },
              "#First": { "extends": "page" }, "#Second": { "extends": "page" }, "#Third": { "extends": "page" },
              "#Next": { "extends": "button" }
            }
          }
        }
        """;

    private readonly SmallGame game = new(Scene, Templates);
    private readonly HorizontalSlideView book;
    private readonly ScrollView pages;
    /// <summary>
    /// Indexes of entered pages, counted from 0, in the order in which the events came. The event
    /// is static, so it isn't tied to Book alone.
    /// </summary>
    private readonly List<int> entered = [];

    public SlideViewTests()
    {
        book = game.Get<HorizontalSlideView>("Book");
        pages = game.Get<ScrollView>("Book");
        HorizontalSlideView.onCharacterScrollCurrentItemEvent += entered.Add;
    }

    public void Dispose() => game.Dispose();

    /// <summary>
    /// The cases fit a range cut into five equal parts, not a jump to the nearest resting position:
    /// 0.19 * 5 = 0.95 is still page 0, and 0.21 * 5 = 1.05 is page 1. Position 1 would give 5 and
    /// has to stay at the last page, 4.
    /// </summary>
    [Theory]
    [InlineData(0.19f, 0)]
    [InlineData(0.21f, 1)]
    [InlineData(0.99f, 4)]
    [InlineData(1, 4)]
    public void The_visible_page_becomes_the_current_one(float position, int page)
    {
        pages.NormalizedPosition = new Vector2(position, 1);
        game.RunFrames();
        Assert.Equal(page, book.CurrentItem);
        Assert.Equal([page], FindLitDots(book));
    }

    /// <summary>
    /// A positive speed moves the content to the right and so leads to the previous page. A speed
    /// of 100 is too slow to turn a page, and the first and last pages stay where they are when
    /// flicked outwards.
    /// </summary>
    [Theory]
    [InlineData(2, 200, 1)]
    [InlineData(2, -200, 3)]
    [InlineData(2, 100, 2)]
    [InlineData(0, 200, 0)]
    [InlineData(4, -200, 4)]
    public void Only_a_fast_enough_flick_turns_the_page(int from, float speed, int to)
    {
        // The extra 0.01 leaves the page slightly out of place, so that the exact position
        // expected below can only come from snapping.
        pages.NormalizedPosition = new Vector2(from / 4f + 0.01f, 1);
        game.Play("press Book");
        // Set while the finger is down, because the release decides by the speed at that moment.
        pages.Velocity = new Vector2(speed, 0);
        game.Play("release, wait 0.3");
        Assert.Equal(to, book.CurrentItem);
        Assert.Equal(to / 4f, pages.NormalizedPosition.X);
        Assert.Equal([to], FindLitDots(book));
    }

    [Fact]
    public void A_dragged_page_snaps_into_place_when_released()
    {
        game.Play("press Book, move screen 560 540, release, wait 0.5");
        Assert.Equal(1, book.CurrentItem);
        Assert.Equal(0.25f, pages.NormalizedPosition.X);
        Assert.Equal(1, entered[^1]);
        // The events of both pages must have run: the show event of the new one and the dismiss
        // event of the old one.
        Assert.True(book.ContentParent.Child("Two/Seen")!.Active);
        Assert.False(book.ContentParent.Child("One/Seen")!.Active);
    }

    [Fact]
    public void A_reopened_slide_view_starts_at_its_first_page_without_raising_events()
    {
        book.GoToLastSlide(hard: true);
        game.Run(0.2);
        Assert.Equal([4], FindLitDots(book));
        // Forgets the pages entered by the jump to the end, so that only events caused by
        // reopening would be found.
        entered.Clear();
        book.Object.Active = false;
        book.Object.Active = true;
        game.RunFrames(2);
        Assert.Equal((0, 0f), (book.CurrentItem, pages.NormalizedPosition.X));
        Assert.Equal([0], FindLitDots(book));
        Assert.Empty(entered);
    }

    [Fact]
    public void Pages_hidden_while_snapping_into_place_can_be_turned_after_reopening()
    {
        // No frame runs between this call and the deactivation, so the view is hidden before
        // snapping can make progress.
        book.StopScrolling();
        book.Object.Active = false;
        game.RunFrames(2);
        book.Object.Active = true;
        game.Play("press Book, move screen 560 540, release, wait 0.5");
        Assert.Equal(1, book.CurrentItem);
    }

    [Fact]
    public void A_photo_viewer_skips_missing_pictures_and_is_cleared_when_closed()
    {
        var viewer = game.Get<SlidesCreator>();
        var album = game.Get<HorizontalSlideView>("Album");
        var photo = Picture.FromPixels(1, 1, [default]);
        // The second round shows that closing leaves nothing behind: pages left from the first
        // would make the count 4 instead of 2.
        for (var time = 0; time < 2; time++)
        {
            viewer.Add([photo, null, photo]);
            viewer.Get<Trellum.UI.Overlay>()!.Show();
            game.RunFrames(2);
            Assert.Equal(2, album.ContentParent.Children.Count);
            Assert.Equal([0], FindLitDots(album));
            album.GoToNextSlide();
            game.Run(0.3);
            Assert.Equal([1], FindLitDots(album));
            viewer.Get<Trellum.UI.Overlay>()!.Dismiss();
            game.RunFrames();
            Assert.Empty(album.ContentParent.Children);
        }
    }

    [Fact]
    public void A_slide_view_with_a_single_page_does_not_scroll()
    {
        // With one page there is no distance to scroll, and a position divided by that distance
        // would be 0 / 0, which is NaN. Hence the check for a finite position below.
        game.Get<SlidesCreator>().Add([Picture.FromPixels(1, 1, [default])]);
        game.Get<Trellum.UI.Overlay>("Viewer").Show();
        var album = game.Get<HorizontalSlideView>("Album");
        album.GoToNextSlide();
        album.GoToLastSlide(hard: true);
        game.Run(0.3);
        Assert.Equal(0, album.CurrentItem);
        Assert.True(float.IsFinite(album.ContentParent.Position.X));
    }

    [Fact]
    public void The_next_button_shows_one_page_after_another_and_is_hidden_on_the_last()
    {
        game.Get<OneByOneSlideView>().Object.Active = true;
        game.Play("tap Next, tap Next");
        Assert.Equal(
            ["Third"],
            game.Get<OneByOneSlideView>().Object.Children.Where(page => page.Child("Seen") is { Active: true }).Select(page => page.Name));
        Assert.False(game.Get<Button>("Next").Object.Active);
        // Going on from the last page does nothing and reports nothing, whereas asking for index 3
        // of three pages is reported as a problem.
        game.Get<OneByOneSlideView>().GoToNextSlide();
        Assert.Empty(game.Problems);
        game.Get<OneByOneSlideView>().SlideTo(3);
        Assert.Equal("Couldn't Find the requested Slide", Assert.Single(game.Problems));
    }

    /// <summary>
    /// Returns the indexes of all dots whose tint isn't white, which match the page indexes. As it
    /// is a list, a test also fails if no dot or more than one is lit.
    /// </summary>
    private static List<int> FindLitDots(HorizontalSlideView view)
    {
        var dots = view.Object.Child("Dots")!.Children;
        return [.. Enumerable.Range(0, dots.Count).Where(i => dots[i].Get<Image>()!.Tint != Color.White)];
    }
}
