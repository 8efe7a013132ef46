/*
 * Checks which object a "#" reference in content leads to, and what becomes of such references
 * when an object is copied. Both tests read the references back from the Teapot fields that the
 * templates fill.
 */
using Engine.Content;
using Engine.Objects;

namespace Engine.Tests.Content;

public sealed class ReferencesTests : IDisposable
{
    private readonly ContentFiles files = new();

    public void Dispose() => files.Dispose();

    [Theory]
    [InlineData("#", "Thing/Shelf/Pot")]
    [InlineData("#Cup", "Thing/Shelf/Pot/Tray/Cup")] // below comes first, however deep
    [InlineData("#Spoon", "Thing/Shelf/Spoon")] // then outwards
    [InlineData("#Shelf", "Thing/Shelf")]
    [InlineData("#Drawer/Cup", "Thing/Drawer/Cup")]
    [InlineData("#Thing", "Thing")]
    [InlineData("Other", "Other")] // a bare key is a template
    public void A_reference_finds_the_nearest_object_of_that_name(string reference, string path)
    {
        // The pot holds the reference, so the search starts at Thing/Shelf/Pot. Cups and spoons
        // also exist in other branches, so a search in plain document order would find the wrong
        // one.
        var thing = files.Build($$"""
            {
              "Other": { "Teapot": {} },
              "Thing": {
                "Teapot": {},
                "#Cup": {},
                "#Drawer": { "#Cup": {}, "#Spoon": {} },
                "#Shelf": { "#Cup": {}, "#Spoon": {}, "#Pot": { "Teapot": { "saucer": "{{reference}}" }, "#Tray": { "#Cup": {} } } }
              }
            }
            """);

        Assert.Equal(path, thing.Child("Shelf/Pot")!.Get<Teapot>()!.Saucer!.Path);
        Assert.Empty(files.Errors);
    }

    [Fact]
    public void Copying_redirects_references_within_the_object_but_not_to_templates()
    {
        var thing = files.Build("""
            {
              "Thing": { "Teapot": { "saucer": "#Plate", "other": "Other" }, "#Plate": {} },
              "Other": { "Teapot": { "other": "Thing" } }
            }
            """);

        var copy = thing.Copy();

        Assert.Same(copy.Child("Plate"), copy.Get<Teapot>()!.Saucer);
        Assert.Same(Assets.Get<SceneObject>("Other").Get<Teapot>(), copy.Get<Teapot>()!.Other);
        // Build returns the template object that Assets keeps, so the two templates refer to each
        // other, and the copy's partner still points to the original Thing.
        Assert.Same(thing.Get<Teapot>(), ((Teapot)copy.Get<Teapot>()!.Other!).Other);
        copy.Destroy();
    }
}
