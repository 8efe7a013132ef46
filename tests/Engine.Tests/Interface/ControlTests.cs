/*
 * Checks toggles, toggle groups, sliders and text fields the way a player uses them.
 * InterfaceFixture supplies the canvas, sends presses and moves at pixel positions, and runs the
 * frames in which the controls react. Tests collect what the Changed events pass on, so they
 * verify both the final value and the number and order of reports. SetField fills fields that are
 * otherwise set from content.
 */
using System.Numerics;
using System.Text.RegularExpressions;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;

namespace Engine.Tests.Interface;

public sealed class ControlTests : IDisposable
{
    private readonly InterfaceFixture fixture = new();

    [Fact]
    public void Toggles_report_only_real_changes()
    {
        var toggle = fixture.AddPanel().Add<Toggle>();
        var received = new List<bool>();
        toggle.Changed += received.Add;

        toggle.IsOn = false;
        toggle.IsOn = true;
        toggle.IsOn = true;
        fixture.Click(toggle.Object);

        // The toggle starts off, so the first assignment changes nothing, and the repeated one is
        // silent too. The click supplies the final false.
        Assert.Equal([true, false], received);
    }

    [Fact]
    public void Switching_a_toggle_on_shows_its_mark_and_runs_the_calls_from_content()
    {
        var toggle = fixture.AddPanel().Add<Toggle>();
        var mark = fixture.AddNode(on: toggle.Object);
        var lamp = new SceneObject("Lamp") { Active = false };
        InterfaceFixture.SetField(toggle, "mark", mark);
        InterfaceFixture.SetField(toggle, "onChanged", InterfaceFixture.MakeActivation(lamp));

        toggle.IsOn = true;
        Assert.Equal((true, true), (mark.Active, lamp.Active));
        toggle.IsOn = false;
        Assert.False(mark.Active);
    }

    [Theory]
    [InlineData(false, "b")]
    [InlineData(true, "")]
    public void A_player_can_switch_off_the_chosen_toggle_only_if_its_group_allows_none(bool allowsNone, string chosen)
    {
        var group = fixture.AddNode().Add<ToggleGroup>(group => group.AllowsNone = allowsNone);
        // The panels stand 200 apart so that a click reaches just one toggle.
        var toggles = new[] { "a", "b", "c" }.Select((name, i) => fixture.AddPanel(at: new Vector2(200 * i, 0), name: name)
            .Add<Toggle>(toggle => toggle.Group = group)).ToList();
        toggles[0].IsOn = true;
        // Listening starts after "a" is switched on, which keeps that change out of the list.
        var received = new List<string>();
        foreach (var toggle in toggles) toggle.Changed += isOn => received.Add($"{toggle.Name} {(isOn ? "on" : "off")}");

        fixture.Click(toggles[1].Object);
        fixture.Click(toggles[1].Object);
        // The old toggle reports "off" before the new one reports "on". Without AllowsNone the
        // second click on "b" has no effect.
        Assert.Equal(allowsNone ? "a off, b on, b off" : "a off, b on", string.Join(", ", received));
        Assert.Equal(chosen, group.Selected?.Name ?? "");
        // The group's rule binds the player but not code: this leaves nothing selected in both
        // cases.
        toggles[1].IsOn = false;
        Assert.Null(group.Selected);
    }

    [Fact]
    public void Sliders_follow_the_finger_and_stay_within_their_range()
    {
        var track = fixture.AddPanel(size: new Vector2(440, 40));
        var knob = fixture.AddNode(size: new Vector2(84), on: track);
        var fill = fixture.AddNode("left", on: track);
        var slider = track.Add<Slider>(slider =>
        {
            slider.Knob = knob;
            slider.Fill = fill;
        });
        var received = new List<float>();
        slider.Changed += value => received.Add(MathF.Round(value, 3));

        // The value runs from 0 to 1 over 400 of the track's 440 units, 20 being left free at each
        // end. A press 100 right of the middle gives (100 + 200) / 400 = 0.75.
        fixture.Press(fixture.GetPixel(slider.Object, new Vector2(100, 0)));
        // Moves are relative: 50 further right makes 150, or 0.875, and the vertical part is
        // ignored.
        fixture.Move(new Vector2(50, 300));
        Assert.Equal(Vector2.Round(fixture.GetPixel(track, new Vector2(150, 0))), Vector2.Round(fixture.GetPixel(knob)));
        // The fill reaches from the left edge, 220 before the middle, to 20 past the knob's
        // centre.
        Assert.Equal(new Vector2(220 + 150 + 20, 40), Vector2.Round(fill.Frame!.Size));
        fixture.Move(new Vector2(600, 0));
        fixture.Release();
        slider.Max = 0.5f;
        slider.Min = 0.25f;
        slider.Value = 0;

        // Going past the end stops at 1. Lowering Max pulls the value down to 0.5 and reports it,
        // raising Min to 0.25 leaves it alone, and setting 0 ends at 0.25.
        Assert.Equal([0.75f, 0.875f, 1, 0.5f, 0.25f], received);
    }

    [Fact]
    public void A_slider_stays_in_the_hand_when_another_finger_touches()
    {
        var slider = fixture.AddPanel(size: new Vector2(440, 40)).Add<Slider>();
        Pointer.Press(1, fixture.GetPixel(slider.Object));
        // A finger that rests this long could lose the pointer to the next one, but a slider must
        // keep following its own.
        fixture.Run(45);
        Pointer.Press(2, new Vector2(5, 5));
        fixture.Run();
        Pointer.Move(1, fixture.GetPixel(slider.Object, new Vector2(100, 0)));
        fixture.Run();
        Assert.Equal(0.75f, slider.Value, 0.01f);
    }

    [Fact]
    public void A_whole_number_slider_rounds_its_value()
    {
        var slider = fixture.AddPanel().Add<Slider>(slider => slider.Max = 5);
        InterfaceFixture.SetField(slider, "isWhole", true);
        slider.Value = 2.6f;
        Assert.Equal(3, slider.Value);
    }

    [Fact]
    public void Text_fields_accept_typing_only_while_selected()
    {
        var field = AddField();
        var received = new List<string>();
        field.Changed += received.Add;
        field.Text = "Ann";

        Type("!");
        // A press near the right edge of the 500 wide field puts the caret behind "Ann".
        fixture.Press(fixture.GetPixel(field.Object, new Vector2(240, 0)));
        fixture.Release();
        Type("a\n🧸");
        fixture.Press(new Vector2(5, 5));
        fixture.Release();
        Type("?");

        // The line break is dropped, and the rest of the typed string arrives as a single change.
        // Setting Text from code is reported as well.
        Assert.Equal(["Ann", "Anna🧸"], received);
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void Hiding_a_text_field_ends_its_text_input()
    {
        var field = AddField();
        field.Focus();

        field.Object.Active = false;

        Assert.Equal((false, false), (field.IsFocused, TextInput.IsActive));
    }

    /// <summary>
    /// Here "&lt;" and "&gt;" stand for the arrow keys and \b for backspace. In
    /// "Ted&lt;&lt;&lt;&lt;\bx&gt;&gt;y" the caret stops at the start, where backspace does
    /// nothing; x goes in front, two steps right lead behind "e", and y gives "xTeyd". One
    /// backspace removes the whole family, though it consists of several code points.
    /// </summary>
    [Theory]
    [InlineData("Teddy", 0, "Teddy")]
    [InlineData("Te\bady", 0, "Tady")]
    [InlineData("👨‍👩‍👧\b!", 0, "!")]
    [InlineData("Teddy", 3, "Ted")]
    [InlineData("Ted<<x", 0, "Txed")]
    [InlineData("Ted<<<<\bx>>y", 0, "xTeyd")]
    [InlineData("Te<é\b\ba", 0, "ae")]
    public void Text_fields_support_deleting_moving_the_caret_and_a_length_limit(string typed, int limit, string text)
    {
        var field = AddField();
        field.Limit = limit;
        field.Focus();

        // The group in the pattern makes Split return the arrows too. Running a frame after each
        // part keeps keys and typing in their order.
        foreach (var part in Regex.Split(typed, "([<>])"))
        {
            if (part is "<" or ">") Keys.Press(part == "<" ? Key.Left : Key.Right);
            else TextInput.Type(part);
            fixture.Run();
        }

        Assert.Equal(text, field.Text);
    }

    [Fact]
    public void Typing_replaces_the_text_selected_by_dragging()
    {
        var field = AddField();
        field.Text = "one two";
        var block = field.Object.Get<Label>()!.Block;
        var left = field.Object.Get<Label>()!.Corner;

        // Index 4 lies just before "two", and the drag ends beyond the last letter, so exactly
        // that word is selected. Caret positions count from the label's corner, which has to be
        // added.
        fixture.Press(fixture.GetPixel(field.Object, left + block.GetCaretPosition(4)));
        fixture.Move(new Vector2(300, 0));
        fixture.Release();
        Type("more");

        Assert.Equal("one more", field.Text);
    }

    public void Dispose() => fixture.Dispose();

    private void Type(string text)
    {
        TextInput.Type(text);
        fixture.Run();
    }

    /// <summary>
    /// The label sits on the same node as the field, where the dragging test looks it up.
    /// </summary>
    private InputField AddField()
    {
        var node = fixture.AddPanel(size: new Vector2(500, 100));
        var label = node.Add<Label>();
        return node.Add<InputField>(field => field.Label = label);
    }
}
