/*
 * Builds small template sets through ContentFiles and checks how "extends" merges a template with
 * its base, how "$key" is filled in, and how bad or oversized extensions are handled. xUnit
 * creates a new instance for each test case, so each one gets its own content folder. Disposing it
 * reopens the default assets and stops the error recording.
 */
using Engine.Content;

namespace Engine.Tests.Content;

public sealed class ExtendsTests : IDisposable
{
    private readonly ContentFiles files = new();

    public void Dispose() => files.Dispose();

    [Fact]
    public void A_template_inherits_and_can_change_or_remove_parts_of_its_base_template()
    {
        var thing = files.Build("""
            {
              "pot": {
                "Teapot": { "label": "$key", "cups": 2, "heat": 1, "guests": ["Ann"], "sugar": { "Ann": 1, "Ben": 2 } },
                "#Main": { "Mask": {}, "#Lid": { "Teapot": { "cups": 1 } } },
                "#Steam": {}
              },
              "Thing": {
                "extends": "pot",
                "Tests.Content.Teapot": { "cups": 4, "heat": null, "guests+": ["Ben"], "sugar": { "Ben": null } },
                "#Main": { "Mask": null },
                "#Main/Lid": { "Teapot": { "label": "lid" } },
                "#Main/Lid/Knob": { "at": [0, 1] },
                "#Steam": null
              }
            }
            """);

        // One Teapot is expected although the base says "Teapot" and the extension
        // "Tests.Content.Teapot": both names lead to the same component, so their fields merge
        // instead of adding a second pot.
        var pot = Assert.Single(thing.Components) as Teapot;
        // The null for "heat" drops the base's 1, which leaves the 0.5 that Teapot itself starts
        // with.
        Assert.Equal(("Thing", 4, 0.5f), (pot!.Label, pot.Cups, pot.Heat));
        Assert.Equal(["Ann", "Ben"], pot.Guests);
        Assert.Equal(["Ann"], pot.Sugar.Keys);
        Assert.Empty(thing.Child("Main")!.Components);
        Assert.Equal(("lid", 1), (thing.Child("Main/Lid")!.Get<Teapot>()!.Label, thing.Child("Main/Lid")!.Get<Teapot>()!.Cups));
        Assert.Equal(1, thing.Child("Main/Lid/Knob")!.LocalPosition.Y);
        Assert.Null(thing.Child("Steam"));
        Assert.Empty(files.Errors);
    }

    [Fact]
    public void The_key_placeholder_is_replaced_by_the_key_of_the_placed_template()
    {
        var thing = files.Build("""
            {
              "pot": { "Teapot": { "label": "$key" } },
              "Small": { "extends": "pot" },
              "Big": { "extends": "Small" },
              "Thing": { "extends": "Big", "#Beside": { "extends": "Small" }, "#Own": { "extends": "pot" } }
            }
            """);

        // The root and #Own both get "Thing", as #Own extends "pot" directly and "pot" does not
        // put its own key in. #Beside extends "Small" and gets that key.
        Assert.Equal(["Thing", "Small", "Thing"], thing.AllBelow<Teapot>().Select(pot => pot.Label));
    }

    [Theory]
    [InlineData("""{ "Thing": { "extends": "Thing", "#A": {} } }""", "extends or holds itself")]
    [InlineData(
        """{ "Thing": { "#A": {}, "#B": { "extends": "Other" } }, "Other": { "#C": { "extends": "Thing" } } }""",
        "extends or holds itself")]
    [InlineData("""{ "Thing": { "extends": "nothing", "#A": {} } }""", "There is no template \"nothing\"")]
    [InlineData("""{ "Thing": { "#A": {}, "#B": null } }""", "There is no #B here that could be removed")]
    public void Extension_errors_are_reported_and_the_rest_of_the_template_loads(string templates, string problem)
    {
        var thing = files.Build(templates);

        // Even a cycle must be reported exactly once. The templates are written on one line, hence
        // the ":1:".
        Assert.Contains("templates/test.json:1: ", Assert.Single(files.Errors));
        Assert.Contains(problem, files.Errors[0]);
        Assert.NotNull(thing.Child("A"));
    }

    [Fact]
    public void Templates_that_expand_to_too_many_objects_are_refused()
    {
        // Each level holds the previous one twice, so T30 would expand to 2^31 - 1 objects.
        // Without a limit this test would exhaust memory instead of failing.
        var levels = Enumerable.Range(1, 30).Select(i => $$"""
            "T{{i}}": { "#A": { "extends": "T{{i - 1}}" }, "#B": { "extends": "T{{i - 1}}" } }
            """);

        Assert.Throws<ContentException>(() => files.Build($$"""{ "T0": {}, {{string.Join(",\n", levels)}} }""", "T30"));
    }
}
