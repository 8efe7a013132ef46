/*
 * Checks what copying an object tree creates, keeps and redirects. Components note their life in a
 * static recorder or hold setup fields of many kinds, and the tests compare a copy with its
 * original after changing one of them. References to things inside the tree must lead to their
 * counterparts in the copy, while assets and outside objects stay shared. The interactions stored
 * in a component follow the same rule, and two tests run them to see which objects they reach.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Platform;

namespace Engine.Tests.Objects;

public sealed class CopyTests : IDisposable
{
    private readonly HeadlessGame game = new();

    /// <summary>
    /// The recorder is static, so lines from an earlier test would otherwise show up in this one.
    /// </summary>
    public CopyTests() => Recorder.Reset();

    public void Dispose() => game.Dispose();

    [Fact]
    public void The_components_of_a_template_are_created_only_in_its_copies()
    {
        var template = SceneObject.Detached("Cup");
        template.Add<Recorder>();
        new SceneObject("Lid", template).Add<Recorder>();
        // Switching an ordinary object off and on would be noted by its components. In a detached
        // template it must leave no trace.
        template.Active = false;
        template.Active = true;
        game.RunFrame();

        // The components can be found on the template, but they have not been created in the sense
        // of the recorder, nor does the scene list them.
        Assert.Equal(2, template.AllBelow<Recorder>().Count);
        Assert.Empty(Recorder.TakeLines());
        Assert.Empty(Scenes.All<Recorder>());

        var copy = template.Copy(new Vector3(1, 2, 3));
        // The whole tree is created, parent first, before anything in it is enabled, so a
        // component can rely on its children's components when it is enabled.
        Assert.Equal(["Cup created", "Lid created", "Cup enabled", "Lid enabled"], Recorder.TakeLines());
        Assert.Equal(("Cup", new Vector3(1, 2, 3)), (copy.Name, copy.Position));
    }

    [Fact]
    public void A_copy_has_its_position_when_its_components_are_created()
    {
        var template = SceneObject.Detached("Cup");
        template.Add<Recorder>();
        var shelf = new SceneObject("Shelf") { Position = new Vector3(5, 0, 0) };
        var places = new List<Vector3>();
        Recorder.Recorded += (line, writer) =>
        {
            // Reads the position at the moment of creation. Checking it after the copy would miss
            // a position that is set too late.
            if (line == "Cup created") places.Add(writer.Object.Position);
        };

        template.Copy(new Vector3(1, 2, 3), shelf);
        template.Copy(shelf);

        // A given position is in world space: relative to the shelf it would have become (6, 2,
        // 3). Without one, the copy lies at its parent.
        Assert.Equal([new Vector3(1, 2, 3), new Vector3(5, 0, 0)], places);
    }

    [Fact]
    public void Copying_keeps_setup_values_but_not_run_time_state()
    {
        var recipe = new Recipe();
        var outside = new SceneObject("Outside");
        // A negative and a zero scale are included because they can't be recovered from a world
        // matrix without loss.
        var original = new SceneObject("Pot") { LocalAngle = 30, LocalScale = new Vector3(-2, 1, 0), Layer = 7 };
        var lid = new SceneObject("Lid", original) { Active = false };
        var pot = original.Add<Pot>();
        pot.Size = 3;
        pot.Notes = ["soup"];
        pot.Recipe = recipe;
        pot.Lid = lid;
        pot.Outside = outside;
        pot.Heat = 90;
        pot.Parts = [new Part { Thing = lid, Numbers = [1, 2] }];
        pot.ByName = new() { ["lid"] = lid };
        pot.Self = pot;
        pot.Enabled = false;

        var copy = original.Copy();
        var copiedPot = copy.Get<Pot>()!;
        // Changed after copying, so a copy that shared the list or the array would show it.
        pot.Notes.Add("changed later");
        pot.Parts[0].Numbers[0] = 9;

        // Heat isn't marked as setup and therefore starts at 0 again, while the disabled state is
        // kept.
        Assert.Equal((3, 0, false), (copiedPot.Size, copiedPot.Heat, copiedPot.Enabled));
        Assert.Equal(["soup"], copiedPot.Notes);
        Assert.Same(recipe, copiedPot.Recipe);
        Assert.Same(outside, copiedPot.Outside);
        Assert.Same(copiedPot, copiedPot.Self);
        // References into the tree are redirected wherever they occur: in a field, in an array of
        // parts and in a dictionary.
        Assert.Same(copy.Children[0], copiedPot.Lid);
        Assert.Same(copy.Children[0], copiedPot.Parts[0].Thing);
        Assert.Same(copy.Children[0], copiedPot.ByName["lid"]);
        Assert.Equal([1, 2], copiedPot.Parts[0].Numbers);
        Assert.Equal((30, new Vector3(-2, 1, 0), 7), (copy.LocalAngle, copy.LocalScale, copy.Layer));
        Assert.False(copy.Children[0].Active);
    }

    [Fact]
    public void The_interactions_of_a_copy_target_the_copy_and_not_the_original()
    {
        var original = new SceneObject("Bell");
        var bell = original.Add<Bell>();
        var lamp = new SceneObject("Lamp", original) { Active = false };
        var ring = ComponentType.Of(typeof(Bell)).Operations["Ring"];
        bell.OnPressed.AddInteraction(new Interaction(bell, ring, 2));
        bell.OnPressed.AddInteraction(new Interaction(lamp, activate: true));

        var copy = original.Copy();
        // Invoked on the copy alone, so a target that still pointed to the original would ring its
        // bell or light its lamp.
        copy.Get<Bell>()!.OnPressed.InvokeAll();

        Assert.Equal((0, 2), (bell.Rings, copy.Get<Bell>()!.Rings));
        Assert.Equal((false, true), (lamp.Active, copy.Children[0].Active));
    }

    [Fact]
    public void A_failing_interaction_or_destroyed_target_does_not_stop_the_others()
    {
        var bell = new SceneObject("Bell").Add<Bell>();
        var gone = new SceneObject("Gone").Add<Bell>();
        var operations = ComponentType.Of(typeof(Bell)).Operations;
        // The throwing call comes first and the destroyed target second, so the ring at the end
        // proves that neither stops the list.
        bell.OnPressed.AddInteraction(new Interaction(bell, operations["Crack"]));
        bell.OnPressed.AddInteraction(new Interaction(gone, operations["Crack"]));
        bell.OnPressed.AddInteraction(new Interaction(bell, operations["Ring"], 1));
        gone.Object.Destroy();
        game.RunFrame();

        bell.OnPressed.InvokeAll();

        Assert.Equal(1, bell.Rings);
        // Exactly one problem is reported, and it names the living bell. The destroyed target is
        // passed over silently.
        Assert.Contains("Bell.Bell.Crack", Assert.Single(game.Problems));
        Assert.False(operations.ContainsKey("Hide")); // content can only call methods marked as operations
    }

    private sealed class Recipe : Asset;

    /// <summary>
    /// Not a component, and its fields carry no setup mark, yet they are copied in depth as part of
    /// the marked array that holds them.
    /// </summary>
    private sealed class Part
    {
        public SceneObject? Thing;
        public int[] Numbers = [];
    }

    private sealed class Pot : Component
    {
        [Setup] public int Size;
        [Setup] public List<string> Notes = [];
        [Setup] public Recipe? Recipe;
        [Setup] public SceneObject? Lid;
        [Setup] public SceneObject? Outside;
        [Setup] public Part[] Parts = [];
        [Setup] public Dictionary<string, SceneObject> ByName = [];
        [Setup] public Pot? Self;
        public int Heat;
    }

    private sealed class Bell : Component
    {
        [Setup] public InteractionList OnPressed = new();
        public int Rings;

        [Operation] public void Ring(int times) => Rings += times;

        [Operation] public void Crack() => throw new InvalidOperationException("cracked");

        /// <summary>
        /// Public but not marked as an operation, so it must be absent from the operations of the
        /// type.
        /// </summary>
        public void Hide() => Object.Active = false;
    }
}
