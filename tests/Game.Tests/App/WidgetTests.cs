/*
 * Checks small parts of the interface along with helpers that format numbers, dates and periods.
 * The helpers are called directly, while the other parts live in one scene, which SmallGame loads
 * afresh for each test case. Where time matters, a test runs the game for some seconds and looks
 * at the state in between, so the durations in the scene and the waiting times in the tests belong
 * together.
 */
using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Screens;
using Game.App.Services;
using Trellum.Core;

namespace Game.Tests.App;

public sealed class WidgetTests : IDisposable
{
    /// <summary>
    /// Leaving and Late start inactive and serve as markers: once one of them can be found by name,
    /// the event that activates it has run.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Drawer": {
              "VerticalScrollTransition": { "overlay": "#Drawer", "beforeDismissEvent": ["#Leaving Activate"] },
              "Trellum.UI.Overlay": { "root": "#Sheet" }, "#Sheet": { "size": [100, 100], "Image": {} }
            },
            "#Leaving": { "active": false },
            "#Slow": { "extends": "button", "at": [-300, 0], "DelayedButtonPress": { "time": 0.5, "onPress": ["#Late Activate"] } },
            "#Late": { "active": false },
            "#Size": {
              "size": [400, 60], "at": [0, 300], "Image": {}, "Slider": { "max": 2000 }, "SliderValueDisplay": { "inputField": "#Number" }
            },
            "#Number": {
              "size": [300, 60], "at": [0, 400], "Image": {}, "InputField": { "label": "#Digits" },
              "#Digits": { "anchor": "fill", "Label": {} }
            },
            "#News": {
              "Label": { "text": "-", "minSize": 10 },
              "AnimatingText": { "texts": ["One"], "androidSpecificTexts": ["Two"], "textTransitionTime": 1 }
            }
          }
        }
        """;

    private readonly SmallGame game = new(Scene);

    public void Dispose() => game.Dispose();

    /// <summary>
    /// With one digit before the unit, up to two decimals are kept without trailing zeros, as in
    /// 1.23K and 1.5K. With more digits the decimals are dropped, so 12345 becomes 12K.
    /// </summary>
    [Theory]
    [InlineData(999, "999")]
    [InlineData(1000, "1K")]
    [InlineData(1234, "1.23K")]
    [InlineData(1500, "1.5K")]
    [InlineData(12345, "12K")]
    [InlineData(123456, "123K")]
    [InlineData(1_000_000, "1M")]
    [InlineData(2_500_000_000, "2.5B")]
    public void Large_numbers_are_abbreviated(long count, string text) => Assert.Equal(text, NumberShortner.GetShortendNumber(count));

    /// <summary>
    /// The cases lie near the limits between units: 50 minutes already count as an hour, but 25
    /// hours are not yet a day. Larger units are cut off and not rounded up: 800 days are about
    /// 2.19 years and give 2.
    /// </summary>
    [Theory]
    [InlineData(1, "one second ago")]
    [InlineData(90, "a minute ago")]
    [InlineData(50 * 60, "an hour ago")]
    [InlineData(3 * 3600, "3 hours ago")]
    [InlineData(25 * 3600, "25 hours ago")]
    [InlineData(45 * 86400, "one month ago")]
    [InlineData(70 * 86400, "2 months ago")]
    [InlineData(800 * 86400, "2 years ago")]
    public void Elapsed_time_is_described_in_words(int seconds, string text) =>
        Assert.Equal(text, TimeHelper.HumanElapsedTime(ExternalServices.Now.AddSeconds(-seconds)));

    /// <summary>
    /// Results are compared to three decimals: 59.9 / 60 = 0.9983 gives 0.998, and 59.9 / 3600 =
    /// 0.0166 gives 0.017.
    /// </summary>
    [Theory]
    [InlineData(TimePeriod.Unit.Minutes, 90, 5400, 90, 1.5f, 5400)]
    [InlineData(TimePeriod.Unit.Hours, 1.5f, 5400, 90, 1.5f, 3600)] // a TimeSpan is made of whole units only
    [InlineData(TimePeriod.Unit.Seconds, 59.9f, 59.9f, 0.998f, 0.017f, 59)]
    public void A_time_period_can_be_converted_to_other_units(
        TimePeriod.Unit unit, float value, float seconds, float minutes, float hours, int span)
    {
        var period = new TimePeriod(unit, value);
        Assert.Equal(
            [seconds, minutes, hours, span],
            new[] { period.InSeconds, period.InMinutes, period.InHours, (float)period.TimeSpan.TotalSeconds }.Select(static time =>
                MathF.Round(time, 3)));
    }

    [Fact]
    public void A_formatted_date_can_be_parsed_again()
    {
        // Day and month differ and are both below 13, so a mix-up of the two would yield another
        // valid date and be noticed. The afternoon hour tests the change to a 12-hour clock.
        var date = new DateTime(2024, 3, 9, 16, 5, 0);
        Assert.Equal(date, TimeHelper.GetDateTimeForString(TimeHelper.ParseableFormatDateTime(date)));
        Assert.Equal("Mar 9, 2024 at 4:05pm", TimeHelper.ReadableFormatDateTime(date));
    }

    [Fact]
    public void The_progress_of_an_animation_runs_from_0_to_1()
    {
        var received = new List<float>();
        // Both animations write to one list. The second adds 10 to its progress to be told apart,
        // and -1 marks the end of the first.
        game.Get<Canvas>().CreateAnimationRoutine(0.1f, received.Add, () => received.Add(-1));
        game.Get<Canvas>().CreateAnimationRoutine(0.01f, progress => received.Add(10 + progress));
        game.Run(0.3);
        // The first animation advances by a third per frame. The second is shorter than a frame
        // and must stop at 1, seen as 11, without overshooting. Distinct removes repeated values,
        // so the test doesn't depend on how often one is reported.
        Assert.Equal([0, 10, 0.333f, 11, 0.667f, 1, -1], received.Select(progress => MathF.Round(progress, 3)).Distinct());
    }

    [Fact]
    public void An_overlay_slides_in_from_below_and_out_again_before_closing()
    {
        var drawer = game.Get<VerticalScrollTransition>();
        var sheet = game.Get<Image>("Sheet").Object;
        Assert.False(sheet.Active);
        drawer.Show();
        game.Run(0.5);
        // Half a second is about the middle of the movement, so the drawer must be on its way,
        // neither at its start nor at its destination.
        Assert.InRange(Frame.Of(drawer.Object).Position.Y, -1200, -800);
        game.Run(0.6);
        Assert.Equal(Vector2.Zero, Frame.Of(drawer.Object).Position);
        drawer.Dismiss();
        game.Run(0.5);
        // While the drawer slides out, the event before dismissal has already run, but the sheet
        // must remain active until the movement ends.
        Assert.Equal((true, true), (sheet.Active, Scenes.Named("Leaving") is not null));
        game.Run(0.6);
        Assert.False(sheet.Active);
    }

    [Fact]
    public void A_delayed_button_runs_its_action_after_the_given_time()
    {
        // The delay is 0.5 seconds: nothing may have happened after 0.4, and the action must have
        // run after 0.6.
        game.Play("tap Slow, wait 0.4, expect gone Late, wait 0.2");
        Assert.NotNull(Scenes.Named("Late"));
    }

    [Fact]
    public void A_slider_and_its_number_field_update_each_other()
    {
        var slider = game.Get<Slider>();
        var number = game.Get<InputField>();
        // The field shows a rounded number, but the slider must keep its exact value. Writing the
        // text back would turn 1234.567 into 1234.57.
        slider.Value = 1234.567f;
        Assert.Equal(("1,234.57", 1234.567f), (number.Text, slider.Value));
        // Emptied first, so that the typed digits don't mix with the old number.
        number.Text = "";
        game.Play("tap Number, type 12");
        Assert.Equal(("12", 12f), (number.Text, slider.Value));
        // The text is no longer a number now, and the slider has to keep its last valid value.
        game.Play("type x");
        Assert.Equal(12, slider.Value);
    }

    [Fact]
    public void A_label_shows_several_messages_in_turn()
    {
        var seen = new List<string>();
        for (var second = 0; second < 3; second++)
        {
            // The text is read before each second passes, so the three samples are the first
            // message, the second, and the first again after the list has wrapped around.
            seen.Add(game.Get<Label>("News").Text);
            game.Run(1);
        }
        Assert.Equal(["One", "Two", "One"], seen);
    }
}
