/*
 * Tests how calls written in content find their target and how faulty ones are reported. Build
 * turns a JSON text into a template and gathers problems in Errors, so one test invokes the calls
 * of a copy, and the other only builds and reads the error.
 */
using Engine.Content;

namespace Engine.Tests.Content;

public sealed class CallsTests : IDisposable
{
    private readonly ContentFiles files = new();

    public void Dispose() => files.Dispose();

    [Fact]
    public void A_call_goes_to_the_nearest_matching_component_or_the_named_object()
    {
        var thing = files.Build("""
            {
              "Thing": {
                "Teapot": {},
                "#Lamp": { "active": false },
                "#Other": { "Teapot": {} },
                "#Button": { "#Face": { "Samovar": { "top": "#Other" }, "Teapot": { "whenDone": [
                  "#Lamp Activate", "#Thing Teapot.Boil", { "on": "#Other", "do": "Teapot.Pour", "with": ["cup", 3] }
                ] } } }
              }
            }
            """).Copy();

        thing.Child("Button/Face")!.Get<Teapot>()!.WhenDone.InvokeAll();
        // Button has no Teapot, so the search goes up to Thing and doesn't look down into Face.
        Calls.Resolve(thing.Child("Button")!, new ValueNode(new Origin("", 0), "Teapot.Boil"))!.Invoke();

        Assert.True(thing.Child("Lamp")!.Active);
        // One boil comes from the call naming #Thing, although Face has a Teapot of its own, and
        // one from the call resolved at Button.
        Assert.Equal(["boiled", "boiled"], thing.Get<Teapot>()!.Poured);
        Assert.Equal(["cup 3"], thing.Child("Other")!.Get<Teapot>()!.Poured);
        Assert.Empty(files.Errors);
        thing.Destroy();
    }

    [Theory]
    [InlineData("\"Teapot.Smash\"", "Teapot offers no Smash; it offers Pour, Boil")]
    [InlineData("\"Teapot.Destroy\"", "Teapot offers no Destroy")]
    [InlineData("\"Samovar.Boil\"", "Thing has no Samovar, nor has anything above it (in Thing)")]
    [InlineData("\"#Nobody Teapot.Boil\"", "There is no object #Nobody around Thing")]
    [InlineData("\"Teapot.Pour\"", "Pour takes into, cups")]
    [InlineData("{ \"do\": \"Teapot.Pour\", \"with\": [3, 3] }", "This takes a text, not 3")]
    [InlineData("\"Boil\"", "\"Boil\" is no call")]
    [InlineData("{ \"do\": \"Animator.SetTrigger\", \"with\": \"Fly\" }", "No controller knows the trigger Fly (in Thing)")]
    public void Invalid_calls_are_reported_with_their_line_and_cause(string call, string problem)
    {
        files.Build($$"""
            { "Thing": { "Animator": {}, "Teapot": { "whenDone": [
              {{call}}
            ] } } }
            """);

        // The call stands on the second line of the JSON text, hence the 2. Only the start is
        // compared, so "Teapot offers no Destroy" may be followed by more.
        Assert.StartsWith($"templates/test.json:2: {problem}", Assert.Single(files.Errors));
    }
}
