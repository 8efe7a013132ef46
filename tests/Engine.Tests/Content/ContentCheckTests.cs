/*
 * Tests ContentCheck, which reads content folders and returns a text for each fault it finds. The
 * tests write small files with ContentFiles, run FindErrors and compare the file, line or cause in
 * the faults. Folders are passed in order of precedence, the front one overriding the later; the
 * form with two lists checks a pack against the game it is added to. Templates with a small first
 * letter serve only to be extended.
 */
using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

public sealed class ContentCheckTests : IDisposable
{
    private readonly ContentFiles files = new();

    public void Dispose() => files.Dispose();

    [Fact]
    public void Valid_content_has_no_faults()
    {
        // The small pot lacks the required top of its Samovar, but Pot extends it and fills the
        // field in with "#".
        files.With("templates/a.json", """
            {
              "pot": { "Samovar": {} }, // a template that is only extended may leave out required fields
              "Pot": { "extends": "pot", "Teapot": {}, "Samovar": { "top": "#" } }
            }
            """);

        Assert.Empty(ContentCheck.FindErrors(files.Folder));
    }

    [Fact]
    public void A_template_used_only_by_an_overridden_scene_counts_as_used()
    {
        // The empty front scene hides the one that extends pot. If just the visible scene counted,
        // pot would be reported as never extended.
        using var front = new ContentFiles().With("scenes/Room.json", "{}");
        files.With("templates/a.json", """{ "pot": {} }""").With("scenes/Room.json", """{ "#Pot": { "extends": "pot" } }""");

        Assert.Empty(ContentCheck.FindErrors(front.Folder, files.Folder));
    }

    [Theory]
    [InlineData("templates/a.json", "{ \"Pot\": {\n\"Nonsense\": {} } }", ":2: There is no class Nonsense")]
    [InlineData(
        "templates/a.json", "{ \"Pot\": {\n\"Twin\": {} } }",
        ":2: Twin could be Engine.Tests.Content.ContentCheckTests.One.Twin or Engine.Tests.Content.ContentCheckTests.Two.Twin")]
    [InlineData("templates/a.json", "{ \"Pot\": {\n\"Samovar\": {} } }", ":2: Samovar needs \"top\"")]
    [InlineData("templates/a.json", "{\n\"pot\": {} }", ":2: \"pot\" can only be extended, and nothing does")]
    [InlineData("templates/a.json", "{ \"Pot\": {},\n\"Pot\": {} }", ":2: \"Pot\" was already written above")]
    [InlineData("templates/a.json", "{ \"Pot\": {\n\"color\": 1 } }", ":2: An object has no \"color\" of its own")]
    [InlineData("templates/a.json", "{ \"Pot\": {\n\"anchor\": \"centre\" } }", ":2: \"centre\" isn't an anchor")]
    [InlineData("templates/a.json", "{ \"Pot\": {\n\"Sprite\": { \"layer\": \"Moon\" } } }", ":2: There is no drawing layer \"Moon\"")]
    [InlineData(
        "templates/a.json", "{ \"Pot\": { \"#A\": { \"#C\": {} }, \"#B\": { \"#C\": {} },\n\"Teapot\": { \"saucer\": \"#C\" } } }",
        ":2: #C could mean several objects")]
    [InlineData("templates/a.json", "{ \"Pot\": {},\n\"Cup\": { \"extends\": \"Pot\" ", ":2: ")]
    [InlineData("assets/a.json", "{ \"Blend\": {\n\"Mint\": { \"color\": 1 } } }", ":2: Blend has no \"color\"; it has taste, mixedWith")]
    [InlineData("assets/a.json", "{ \"Nonsense\": {\n\"Mint\": {} } }", ":2: There is no class Nonsense")]
    [InlineData(
        "scenes/a.json", "{ \"#Pot\": {\n\"Samovar\": { \"top\": \"#\" }, \"Teapot\": {} } }",
        ":2: A samovar is too hot for a scene")]
    [InlineData("rooms/a.json", "[]", ": There is no scene \"a\" for this room")]
    public void Every_fault_has_its_file_and_line(string file, string text, string problem)
    {
        files.With(file, text);

        // Single also ensures that one mistake doesn't cause further faults. Where a text has a
        // line break, the mistake follows it, so a check that named the first line would fail.
        var fault = Assert.Single(ContentCheck.FindErrors(files.Folder));

        Assert.Contains(file + problem, fault);
    }

    [Fact]
    public void A_name_in_a_pack_that_the_game_already_uses_is_a_fault()
    {
        using var pack = new ContentFiles()
            .With("templates/a.json", """{ "Cup": {}, "Mug": {}, "pot": {}, "Pot": { "extends": "pot" } }""")
            .With("assets/a.json", """{ "Blend": { "Mint": {}, "Cup": {} } }""")
            .With("art/lid.svg", "<svg/>").With("art/jug.svg", "<svg/>").With("sounds/clink.wav", "");
        // Cup, lid, clink and the blend Mint clash. The pack's blend Cup doesn't, as the game's
        // Cup is a template, and neither does the small pot, which both have.
        files.With("templates/a.json", """{ "Cup": {}, "pot": {}, "Jug": { "extends": "pot" } }""");
        files.With("assets/a.json", """{ "Blend": { "Mint": {} } }""");
        files.With("art/lid.svg", "<svg/>").With("sounds/clink.wav", "");

        var faults = ContentCheck.FindErrors([files.Folder], [pack.Folder]);
        // The clashing name is the first quoted text of a fault.
        Assert.Equal(["lid", "clink", "Mint", "Cup"], faults.Select(static fault => fault.Split('"')[1]));
    }

    [Fact]
    public void A_clip_setting_an_unknown_trigger_of_another_animator_is_a_fault()
    {
        files.With("templates/a.json", """
            { "Bell": { "Animator": { "controllers": ["Bell"] }, "#Clapper": { "Animator": { "controllers": ["Clapper"] } } } }
            """);
        // Ring is known to Bell's controller but is sent to Clapper, which knows just Strike: a
        // trigger is checked against the animator that receives it. Nobody.Hears isn't a fault
        // here, as Single below shows.
        files.With("animations/a.json", """
            {
              "Bell": { "any": { "Ring": "Rings" }, "Rests": {}, "Rings": { "calls": [[0.1, "Nobody.Hears"],
                [0.1, { "on": "#Clapper", "do": "Animator.SetTrigger", "with": "Strike" }],
                [0.2, { "on": "#Clapper", "do": "Animator.SetTrigger", "with": "Ring" }]] } },
              "Clapper": { "any": { "Strike": "Strikes" }, "Rests": {}, "Strikes": {} }
            }
            """);

        Assert.EndsWith(
            "animations/a.json:4: No controller knows the trigger Ring (in Bell)", Assert.Single(ContentCheck.FindErrors(files.Folder)));
    }

    [Fact]
    public void An_item_placed_beside_its_tray_in_a_room_is_a_fault()
    {
        files.With("templates/a.json", """{ "Tray": { "Tray": {} }, "Cup": {} }""").With("scenes/Home.json", "{}");
        files.With("rooms/Home.json", """
            [{ "is": "Tray", "at": [5, 5], "holds": [
              { "is": "Cup", "at": [0.5, 0] },
              { "is": "Cup", "at": [1.5, 0] }
            ] }]
            """);

        Assert.Equal(
            ["rooms/Home.json:3: Nothing on Tray carries Cup there"],
            ContentCheck.FindErrors(files.Folder).Select(fault => fault[fault.IndexOf("rooms", StringComparison.Ordinal)..]));
    }

    [Fact]
    public void Extremely_deep_templates_are_reported_as_faults()
    {
        // Ten thousand objects lie within each other, unclosed, and the second file has a chain of
        // as many templates that ends at the missing T10000. Unlimited recursion would overflow
        // the stack, which ends a .NET process without a chance to catch it.
        files.With("templates/deep.json", $$"""{ "Cup": {}, "Deep": {{string.Concat(Enumerable.Repeat("{ \"#A\": ", 10_000))}}""");
        files.With("templates/long.json", $$"""{ {{string.Join(",", Enumerable.Range(0, 10_000).Select(i => $$"""
            "T{{i}}": { "extends": "T{{i + 1}}" }
            """))}} }""");

        Assert.NotEmpty(ContentCheck.FindErrors(files.Folder));
        // Cup stands before the unclosed object in deep.json and has to remain known despite it.
        Assert.Contains("Cup", Assets.GetKeys<SceneObject>());
    }

    /// <summary>
    /// Together with Two.Twin this makes the short name Twin ambiguous, which the check has to
    /// report with both full names.
    /// </summary>
    private static class One
    {
        public sealed class Twin : Component;
    }

    private static class Two
    {
        public sealed class Twin : Component;
    }
}
