/*
 * Checks how JSON values are turned into the typed fields of a Teapot. One test fills many kinds
 * of fields with valid values. The other puts in one bad entry at a time, and expects one error
 * and an otherwise loaded component.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Physics;

namespace Engine.Tests.Content;

public sealed class ValueReaderTests : IDisposable
{
    private readonly ContentFiles files = new();

    public void Dispose() => files.Dispose();

    [Fact]
    public void Fields_take_values_of_all_kinds()
    {
        // The position of a name is its bit in a LayerMask: Floor is bit 1 and Surface bit 2, so
        // the two together give 2 + 4 = 6, as expected below.
        Layers.SetNames("Default", "Floor", "Surface");
        // "leaves" and "spare" name this asset, so it must be in the folder when the template is
        // built.
        files.With("assets/test.json", """{ "Blend": { "Mint": { "taste": "fresh" } } }""");
        var pot = files.Build("""
            { "Thing": { "Teapot": {
              "label": "Best", "cups": 4, "heat": 0.25, "isFull": true, "form": "Tall", "tastes": ["Sweet", "Hot"],
              "handle": [1, -2], "lid": [0, 1, 2.5], "paint": "#FF0000", "standsOn": ["Floor", "Surface"],
              "guests": ["Ann"], "sugar": { "Ann": 3 }, "biscuits": [{ "name": "Ring" }, { "name": "Star", "size": 1 }],
              "leaves": "Mint", "spare": "Mint", "enabled": false
            } } }
            """).Get<Teapot>()!;

        Assert.Empty(files.Errors);
        Assert.Equal(("Best", 4, 0.25f, true), (pot.Label, pot.Cups, pot.Heat, pot.IsFull));
        Assert.Equal((Teapot.Shape.Tall, Teapot.Taste.Sweet | Teapot.Taste.Hot), (pot.Form, pot.Tastes));
        Assert.Equal(
            (new Vector2(1, -2), new Vector3(0, 1, 2.5f), new Color(1, 0, 0), new LayerMask(6)),
            (pot.Handle, pot.Lid!.Value, pot.Paint, pot.StandsOn));
        Assert.Equal(["Ann"], pot.Guests);
        Assert.Equal(3, pot.Sugar["Ann"]);
        // Ring has no "size" in the content and must equal a Biscuit made without one.
        Assert.Equal([new Biscuit("Ring"), new Biscuit("Star", 1)], pot.Biscuits);
        Assert.Same(Assets.Get<Blend>("Mint"), pot.Leaves);
        Assert.True(pot.Spare.IsValid);
        // "enabled" is not declared by Teapot, so this shows that inherited fields can be set too.
        Assert.False(pot.Enabled);
    }

    /// <summary>
    /// Nearly all cases fail on the value itself. The "#Plate" case finds its object, which has no
    /// component of the wanted interface, and the last two have a missing or an unknown name.
    /// </summary>
    [Theory]
    [InlineData("\"cups\": 1.5", "This takes a whole number, not 1.5")]
    [InlineData("\"cups\": \"many\"", "This takes a number, not \"many\"")]
    [InlineData("\"form\": \"Flat\"", "This takes one of Round, Tall, not \"Flat\"")]
    [InlineData("\"handle\": [1, 2, 3]", "This takes 2 numbers in brackets, not a list")]
    [InlineData("\"paint\": \"red\"", "This takes a colour such as #FFB366, not \"red\"")]
    [InlineData("\"leaves\": \"Mud\"", "There is no Blend \"Mud\"")]
    [InlineData("\"spare\": \"Mud\"", "There is no Blend \"Mud\"")]
    [InlineData("\"saucer\": \"Mud\"", "There is no template \"Mud\"")]
    [InlineData("\"other\": \"#Plate\"", "Plate has no ISpout (in Thing)")]
    [InlineData("\"biscuits\": [{ \"size\": 1 }]", "Biscuit needs \"name\"")]
    [InlineData("\"lidd\": true", "Teapot has no \"lidd\"; it has label, cups")]
    public void An_invalid_field_value_is_reported_and_the_other_fields_still_load(string entry, string problem)
    {
        var pot = files.Build($$"""
            { "Thing": { "#Plate": {}, "Teapot": {
              {{entry}},
              "label": "Best"
            } } }
            """).Get<Teapot>()!;

        // Only the start is compared, so a message may go on, as the list of known fields does
        // after "label, cups".
        Assert.StartsWith($"templates/test.json:2: {problem}", Assert.Single(files.Errors));
        Assert.Equal("Best", pot.Label);
    }
}
