using System.Numerics;
using System.Text.RegularExpressions;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;

namespace Engine.Tests.Interface;

public sealed class ControlTests : IDisposable
{
    private readonly Stage stage = new();

    [Fact]
    public void Toggles_report_only_real_changes()
    {
        var toggle = stage.Panel().Add<Toggle>();
        var heard = new List<bool>();
        toggle.Changed += heard.Add;

        toggle.IsOn = false;
        toggle.IsOn = true;
        toggle.IsOn = true;
        stage.Click(toggle.Object);

        Assert.Equal([true, false], heard);
    }

    [Fact]
    public void Toggles_show_their_mark_and_tell_content()
    {
        var toggle = stage.Panel().Add<Toggle>();
        var (mark, lamp) = (stage.Node(on: toggle.Object), new SceneObject("Lamp") { Active = false });
        Stage.SetUp(toggle, "mark", mark);
        Stage.SetUp(toggle, "onChanged", Stage.Switching(lamp));

        toggle.IsOn = true;
        Assert.Equal((true, true), (mark.Active, lamp.Active));
        toggle.IsOn = false;
        Assert.False(mark.Active);
    }

    [Theory]
    [InlineData(false, "b")]
    [InlineData(true, "")]
    public void A_player_switches_off_the_last_of_a_group_only_if_it_allows_none(bool allowsNone, string chosen)
    {
        var group = stage.Node().Add<ToggleGroup>(group => group.AllowsNone = allowsNone);
        var toggles = new[] { "a", "b", "c" }.Select((name, i) => stage.Panel(at: new Vector2(200 * i, 0), name: name).Add<Toggle>(toggle => toggle.Group = group)).ToList();
        toggles[0].IsOn = true;
        var heard = new List<string>();
        foreach (var toggle in toggles) toggle.Changed += isOn => heard.Add($"{toggle.Name} {(isOn ? "on" : "off")}");

        Click(toggles[1]);
        Click(toggles[1]);
        Assert.Equal(allowsNone ? "a off, b on, b off" : "a off, b on", string.Join(", ", heard));
        Assert.Equal(chosen, group.Chosen?.Name ?? "");
        toggles[1].IsOn = false;
        Assert.Null(group.Chosen);

        void Click(Toggle toggle)
        {
            stage.Press(stage.PixelOf(toggle.Object));
            stage.Release();
        }
    }

    [Fact]
    public void Sliders_follow_the_finger_and_stay_within_their_range()
    {
        var track = stage.Panel(size: new Vector2(440, 40));
        var (knob, fill) = (stage.Node(size: new Vector2(84), on: track), stage.Node("left", on: track));
        var slider = track.Add<Slider>(slider => (slider.Knob, slider.Fill) = (knob, fill));
        var heard = new List<float>();
        slider.Changed += value => heard.Add(MathF.Round(value, 3));

        stage.Press(stage.PixelOf(slider.Object, new Vector2(100, 0)));
        stage.Move(new Vector2(50, 300));
        Assert.Equal(Vector2.Round(stage.PixelOf(track, new Vector2(150, 0))), Vector2.Round(stage.PixelOf(knob)));
        Assert.Equal(new Vector2(220 + 150 + 20, 40), Vector2.Round(fill.Frame!.Size));
        stage.Move(new Vector2(600, 0));
        stage.Release();
        slider.Max = 0.5f;
        slider.Min = 0.25f;
        slider.Value = 0;

        Assert.Equal([0.75f, 0.875f, 1, 0.5f, 0.25f], heard);
    }

    [Fact]
    public void Some_sliders_know_only_whole_numbers()
    {
        var slider = stage.Panel().Add<Slider>(slider => slider.Max = 5);
        Stage.SetUp(slider, "isWhole", true);
        slider.Value = 2.6f;
        Assert.Equal(3, slider.Value);
    }

    [Fact]
    public void Fields_take_what_is_typed_while_they_are_selected()
    {
        var field = Field();
        var heard = new List<string>();
        field.Changed += heard.Add;
        field.Text = "Ann";

        Type("!");
        stage.Press(stage.PixelOf(field.Object, new Vector2(240, 0)));
        stage.Release();
        Type("a\n🧸");
        stage.Press(new Vector2(5, 5));
        stage.Release();
        Type("?");

        Assert.Equal(["Ann", "Anna🧸"], heard);
        Assert.False(field.IsFocused);
    }

    [Fact]
    public void A_field_that_is_hidden_is_done_with_writing()
    {
        var field = Field();
        field.Focus();

        field.Object.Active = false;

        Assert.Equal((false, false), (field.IsFocused, TextInput.IsWanted));
    }

    [Theory]
    [InlineData("Teddy", 0, "Teddy")]
    [InlineData("Te\bady", 0, "Tady")]
    [InlineData("👨‍👩‍👧\b!", 0, "!")]
    [InlineData("Teddy", 3, "Ted")]
    [InlineData("Ted<<x", 0, "Txed")]
    [InlineData("Ted<<<<\bx>>y", 0, "xTeyd")]
    [InlineData("Te<é\b\ba", 0, "ae")]
    public void Fields_are_edited_letter_by_letter(string typed, int limit, string text)
    {
        var field = Field();
        field.Limit = limit;
        field.Focus();

        foreach (var part in Regex.Split(typed, "([<>])"))
        {
            if (part is "<" or ">") Keys.Press(part == "<" ? Key.Left : Key.Right);
            else TextInput.Type(part);
            stage.Run();
        }

        Assert.Equal(text, field.Text);
    }

    [Fact]
    public void What_a_finger_selects_is_replaced()
    {
        var field = Field();
        field.Text = "one two";
        var block = field.Object.Get<Label>()!.Block;
        var left = field.Object.Get<Label>()!.Corner;

        stage.Press(stage.PixelOf(field.Object, left + block.CaretAt(4)));
        stage.Move(new Vector2(300, 0));
        stage.Release();
        Type("more");

        Assert.Equal("one more", field.Text);
    }

    public void Dispose() => stage.Dispose();

    private void Type(string text)
    {
        TextInput.Type(text);
        stage.Run();
    }

    private InputField Field()
    {
        var node = stage.Panel(size: new Vector2(500, 100));
        var label = node.Add<Label>();
        return node.Add<InputField>(field => field.Label = label);
    }
}
