/*
 * Tests how content files become assets and templates in a headless game. A test writes JSON or
 * pictures into ContentFiles folders, opens them through Assets where their order matters, and
 * then asks for the results, either directly with Get or through a load that finishes in the next
 * frame. Assets is static, so the folders opened in a test also serve its later requests.
 */
using System.Numerics;
using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Content;

public sealed class AssetsTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly ContentFiles files = new();

    public void Dispose()
    {
        files.Dispose();
        game.Dispose();
    }

    [Fact]
    public void Assets_load_after_the_call_and_each_key_has_a_single_instance()
    {
        // Mint and Lemon refer to each other, so loading one must cope with a reference back to an
        // instance that isn't finished yet.
        files.With("assets/tea.json", """{ "Blend": { "Mint": { "mixedWith": "Lemon" }, "Lemon": { "mixedWith": "Mint" } } }""");

        var one = Assets.Load<Blend>("Mint");
        var all = Assets.LoadAll<Blend>();
        var none = Assets.Load<Blend>("Mud");
        Assert.False(one.IsDone || all.IsDone || none.IsDone);
        game.RunFrame();

        Assert.Same(one.Result, all.Result![0]);
        Assert.Same(one.Result, all.Result[1].MixedWith);
        Assert.Equal("There is no Blend \"Mud\"", none.Failure!.Message);
    }

    [Fact]
    public void An_instance_has_its_parent_and_position_when_created()
    {
        files.With("templates/test.json", """{ "Thing": { "CreationRecorder": {} } }""");
        // With the parent at 5, local and world positions differ, so a mix-up of the two would
        // show in the recorded text.
        var parent = new SceneObject("Parent") { LocalPosition = new Vector3(5, 0, 0) };

        var load = Assets.Instantiate("Thing", new Vector3(1, 2, 3), parent);
        load.Completed += _ => Assert.Equal("Parent/Thing <1, 2, 3>", load.Result!.Get<CreationRecorder>()!.PathAndPosition);
        game.RunFrame();

        Assert.Null(load.Failure);
        Assert.Equal("Parent/Thing <1, 2, 3>", load.Result!.Get<CreationRecorder>()!.PathAndPosition);
        parent.Destroy();
    }

    [Fact]
    public void Earlier_content_folders_override_later_folders_and_packs()
    {
        using var front = new ContentFiles();
        using var pack = new ContentFiles();
        files.With("assets/tea.json", """{ "Blend": { "Mint": { "taste": "fresh" }, "Lemon": { "taste": "sour" } } }""");
        front.With("assets/tea.json", """{ "Blend": { "Mint": { "taste": "fresher" } } }""");
        pack.With("assets/tea.json", """{ "Blend": { "Mint": { "taste": "stale" }, "Rose": { "taste": "sweet" } } }""")
            .With("templates/pots.json", """{ "Thing": { "Teapot": { "label": "$key" } } }""");
        Assets.Open(front.Folder, files.Folder);

        var load = Assets.AddPack(pack.Folder);
        game.RunFrame();

        Assert.Equal(Path.GetFileName(pack.Folder), load.Result!.Name);
        // Mint comes from the front folder, Lemon from the folder behind it and Rose from the
        // pack, whose own Mint loses to the front one.
        Assert.Equal(["fresher", "sour", "sweet"], Assets.GetAll<Blend>().Select(blend => blend.Taste));
        // Each list of templates only has those of its own folder.
        Assert.Empty(Assets.Get<Blend>("Lemon").Teapots);
        // The first word is the template's key and the second its label, where "$key" was replaced
        // by that same key.
        Assert.Equal(["Thing Thing"], Assets.Get<Blend>("Rose").Teapots);
    }

    [Fact]
    public void Files_outside_the_content_folders_are_not_found()
    {
        files.With("texts/rhyme.txt", "Ring a ring");
        using var neighbour = new ContentFiles();
        File.WriteAllText(Path.Combine(neighbour.Folder, "secret.txt"), "");

        Assert.True(Assets.HasFile("texts/rhyme.txt"));
        Assert.False(Assets.HasFile($"../{Path.GetFileName(neighbour.Folder)}/secret.txt"));
        // Path.Combine drops its first part if the second is an absolute path, so this case
        // differs from the climb with ".." above.
        Assert.False(Assets.HasFile(Path.Combine(neighbour.Folder, "secret.txt")));

        Assets.Open(files.Folder + Path.DirectorySeparatorChar); // shells complete a folder's name with a separator at its end
        Assert.True(Assets.HasFile("texts/rhyme.txt"));
    }

    [Fact]
    public void Compiled_pictures_in_added_packs_are_ignored()
    {
        using var pack = new ContentFiles();
        // The text "anything" is no compiled picture pack, so the rose gets its size only if that
        // file is passed over and the picture itself is read.
        pack.WithPicture("rose", 30, 20).With(PicturePack.FileName, "anything");
        Assets.Open(files.Folder);

        Assets.AddPack(pack.Folder);
        game.RunFrame();

        Assert.Equal(new Vector2(30, 20), Assets.Get<Picture>("rose").Size);
    }

    [Fact]
    public void Templates_extend_templates_of_their_own_folder()
    {
        using var front = new ContentFiles();
        files.With(
            "templates/pots.json",
            """{ "pot": { "Teapot": { "label": "back" } }, "Old": { "extends": "pot" }, "Both": { "extends": "pot" } }""");
        front.With(
            "templates/pots.json",
            """{ "pot": { "Teapot": { "label": "front" } }, "New": { "extends": "pot" }, "Both": { "extends": "pot" } }""");
        Assets.Open(front.Folder, files.Folder);

        // Both exists in the two folders: the front one wins and extends the front pot, while Old
        // keeps the pot beside it.
        Assert.Equal(
            ["back", "front", "front"], new[] { "Old", "New", "Both" }.Select(key => Assets.Get<SceneObject>(key).Get<Teapot>()!.Label));
    }

    [Fact]
    public void Many_threads_can_request_templates_at_once()
    {
        // Steps of 7 through 100 templates meet them all before returning to the start, so the
        // saucers link all templates in a single ring.
        files.With("templates/test.json", $$"""{ {{string.Join(",", Enumerable.Range(0, 100).Select(i => $$"""
            "T{{i}}": { "Teapot": { "saucer": "T{{(i + 7) % 100}}" }, "#A": {}, "#B": {} }
            """))}} }""");

        var copies = new SceneObject[1000];
        Parallel.For(0, copies.Length, i => copies[i] = ObjectCopier.MakeDetached(Assets.Get<SceneObject>($"T{i % 100}")));

        // A template handed out half-built would lack a child, and templates built more than once
        // could show up as more than 100 different saucers.
        Assert.All(copies, copy => Assert.Equal(2, copy.Children.Count));
        Assert.Equal(100, copies.Select(copy => copy.Get<Teapot>()!.Saucer).Distinct().Count());
    }
}
