/*
 * Checks when colliders report that they enter, stay in and leave contact, and to whom.
 * AddListener makes the listeners write to one shared list, and RunStep empties it, runs a frame
 * and returns what was heard, in order of arrival. The constructor sets one physics step a frame,
 * so one RunStep call normally stands for one round of contacts. A contact needs at least one
 * trigger and two colliders that don't belong to the same body.
 */
using System.Numerics;
using Engine.Objects;
using Engine.Physics;
using Engine.Platform;
using Engine.Tests.Objects;

namespace Engine.Tests.Physics;

public sealed class ContactTests : IDisposable
{
    private readonly HeadlessGame game = new();
    private readonly List<string> received = [];

    /// <summary>
    /// Runs after the field initialisers, so the step length is changed once the game exists.
    /// </summary>
    public ContactTests() => Time.Step = 1f / Time.FrameRate; // one step a frame

    public void Dispose() => game.Dispose();

    [Fact]
    public void Contacts_report_enter_stay_and_exit_to_both_objects()
    {
        var bin = AddListener(Boxes.Add(0, 0, name: "Bin", isTrigger: true));
        var apple = AddListener(Boxes.Add(0.5f, 0, name: "Apple"));
        // Has no listener, so its contacts appear from the bin's side only. It also meets the
        // apple edge to edge, but both are solid.
        Boxes.Add(-0.5f, 0, name: "Unheard");

        Assert.Equal(["Bin: enter Apple", "Apple: enter Bin", "Bin: enter Unheard"], RunStep());
        Assert.Equal(["Bin: stay Apple", "Apple: stay Bin", "Bin: stay Unheard"], RunStep());
        apple.Position = new Vector3(5, 0, 0);
        Assert.Equal(["Bin: exit Apple", "Apple: exit Bin", "Bin: stay Unheard"], RunStep());
        bin.Position = new Vector3(5, 0, 0);
        // Exits are reported before enters, so a handler has seen the old contact end before the
        // new one begins.
        Assert.Equal(["Bin: exit Unheard", "Bin: enter Apple", "Apple: enter Bin"], RunStep());
    }

    [Fact]
    public void Two_solid_objects_or_two_parts_of_one_body_have_no_contact()
    {
        var doll = AddListener(Boxes.Add(0, 0, name: "Doll"));
        // The body joins the doll's collider and those of its children, so Mouth doesn't react to
        // the doll although it is a trigger in the same place.
        doll.Add<Body>();
        AddListener(Boxes.Add(0, 0, on: doll, name: "Mouth", isTrigger: true));
        AddListener(Boxes.Add(9, 0, name: "Cup"));
        AddListener(Boxes.Add(9, 0, name: "Table"));

        Assert.Empty(RunStep());
    }

    [Fact]
    public void Adding_a_body_ends_the_contacts_between_its_parts()
    {
        var cart = AddListener(Boxes.Add(0, 0, name: "Cart"));
        AddListener(Boxes.Add(0, 0, on: cart, name: "Bell", isTrigger: true));
        // A parent and its child do have contact as long as no body joins them.
        Assert.NotEmpty(RunStep());

        cart.Add<Body>();

        Assert.Contains("Bell: exit Cart", RunStep());
        Assert.Empty(RunStep());
    }

    [Fact]
    public void A_body_is_notified_of_the_contacts_of_its_parts()
    {
        var doll = AddListener(Boxes.Add(0, 9, name: "Doll"));
        doll.Add<Body>();
        // The position is in world units, so the mouth lies at the cake while the doll's own box
        // stays nine units above. The doll can hear of the cake only through its body.
        AddListener(Boxes.Add(0, 0, on: doll, name: "Mouth", isTrigger: true));
        Boxes.Add(0, 0, name: "Cake");

        Assert.Equal(["Mouth: enter Cake", "Doll: enter Cake"], RunStep());
    }

    [Theory]
    [InlineData("disable")]
    [InlineData("hide")]
    [InlineData("hide above")]
    [InlineData("untrigger")]
    public void Disabling_a_collider_ends_its_contacts_and_enabling_starts_them_again(string way)
    {
        var box = Boxes.Add(0, 0, name: "Bin", isTrigger: true);
        AddListener(box);
        AddListener(Boxes.Add(0, 0, name: "Apple"));
        var parent = new SceneObject("Parent");
        box.Object.SetParent(parent);
        RunStep();

        Switch(false);
        // Sorting and reversing puts the Bin line first, whichever side is told first, since the
        // order is not what this test is about.
        Assert.Equal(["Bin: exit Apple", "Apple: exit Bin"], RunStep().Order().Reverse());
        Assert.Empty(RunStep());
        Switch(true);
        Assert.Equal(["Bin: enter Apple", "Apple: enter Bin"], RunStep().Order().Reverse());

        void Switch(bool on)
        {
            // Untriggering leaves two solid boxes, which have no contact, so it has to end the
            // contact just as hiding does.
            if (way == "disable") box.Enabled = on;
            else if (way == "hide") box.Object.Active = on;
            else if (way == "hide above") parent.Active = on;
            else box.IsTrigger = on;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Contacts_of_a_destroyed_object_end_before_its_OnDestroyed_call(bool wholeObject)
    {
        var apple = Boxes.Add(0, 0, name: "Apple");
        // Both components write to the same list, which makes the order of the exit and the
        // destruction visible.
        AddListener(apple).Add<DestructionRecorder>().Heard = received;
        AddListener(Boxes.Add(0, 0, name: "Bin", isTrigger: true));
        RunStep();

        if (wholeObject) apple.Object.Destroy();
        else apple.Destroy();

        // Destroying only the collider leaves its object and the recorder on it alive, so no
        // destruction line is due.
        var last = wholeObject ? new[] { "Apple: destroyed" } : [];
        // The collider exists until the frame ends, so the step before that may still report a
        // stay, which is filtered out.
        Assert.Equal(["Apple: exit Bin", "Bin: exit Apple", .. last], RunStep().Where(line => !line.Contains("stay")));
        Assert.Empty(RunStep());
    }

    [Fact]
    public void A_destroyed_object_keeps_its_contacts_until_the_end_of_the_frame()
    {
        // The first step enters the contact and destroys the apple. Only a second step in the same
        // frame can show that the contact is still alive.
        Time.Step = 0.5f / Time.FrameRate; // two steps a frame
        var apple = Boxes.Add(0, 0, name: "Apple").Object;
        var bin = AddListener(Boxes.Add(0, 0, name: "Bin", isTrigger: true));
        bin.Get<ContactListener>()!.Entered = _ => apple.Destroy();

        Assert.Equal(["Bin: enter Apple", "Bin: stay Apple", "Bin: exit Apple"], RunStep());
    }

    [Fact]
    public void An_object_hidden_by_a_contact_handler_enters_no_further_contacts()
    {
        var apple = AddListener(Boxes.Add(0, 0, name: "Apple"));
        var mouth = Boxes.Add(0, 0, name: "Mouth", isTrigger: true);
        // Hides the other object while the contacts of the step are still being reported.
        AddListener(mouth).Get<ContactListener>()!.Entered = other => other.Object.Active = false; // eaten
        AddListener(Boxes.Add(0, 0, name: "Bin", isTrigger: true));
        // The mouth has to handle the contact first.
        apple.Position = new Vector3(9, 0, 0);
        RunStep();
        apple.Position = default;

        var contacts = RunStep();

        Assert.Contains("Mouth: enter Apple", contacts);
        Assert.DoesNotContain("Bin: enter Apple", contacts);
        // An exit may only follow an enter that was reported.
        Assert.DoesNotContain("Bin: exit Apple", RunStep());
    }

    [Fact]
    public void Disabled_components_receive_contact_enter_and_exit_but_not_stay()
    {
        var bin = AddListener(Boxes.Add(0, 0, name: "Bin", isTrigger: true));
        bin.Get<ContactListener>()!.Enabled = false;
        var apple = Boxes.Add(0, 0, name: "Apple").Object;

        Assert.Equal(["Bin: enter Apple"], RunStep());
        // The contact goes on, but the disabled listener isn't told and the apple has none.
        Assert.Empty(RunStep());
        apple.Position = new Vector3(9, 0, 0);
        Assert.Equal(["Bin: exit Apple"], RunStep());
    }

    [Fact]
    public void A_component_created_during_a_step_is_started_before_its_first_contact()
    {
        Boxes.Add(0, 0, name: "Bin", isTrigger: true);
        // The egg appears in the middle of a step and touches the bin at once, so its start can't
        // wait for the next frame.
        new SceneObject("Hen").Add<NextStepAction>().Run = () => AddListener(Boxes.Add(0, 0, name: "Egg"));

        Assert.Equal(["Egg: started", "Egg: enter Bin"], RunStep());
    }

    [Fact]
    public void A_component_added_during_a_contact_receives_stay_but_no_enter()
    {
        var bin = Boxes.Add(0, 0, name: "Bin", isTrigger: true);
        Boxes.Add(0, 0, name: "Apple");
        RunStep();
        // The contact began before this listener existed. Its enter is not repeated for
        // latecomers, which first hear of it by a stay.
        AddListener(bin);
        Assert.Equal(["Bin: stay Apple"], RunStep());

        var cart = new SceneObject("Cart");
        bin.Object.SetParent(cart);
        RunStep();

        // From now on the cart is told of the contacts of its part. The contact with the apple is
        // an old one, so it gets a stay too.
        cart.Add<Body>();
        cart.Add<ContactListener>(listener => listener.Heard = received);

        Assert.Equal(["Bin: stay Apple", "Cart: stay Apple"], RunStep());
    }

    /// <summary>
    /// Returns the object, so that a test can move it or add more to it.
    /// </summary>
    private SceneObject AddListener(Collider collider)
    {
        collider.Object.Add<ContactListener>(listener => listener.Heard = received);
        return collider.Object;
    }

    private string[] RunStep()
    {
        received.Clear();
        game.RunFrame();
        // Returns a copy, because the next call empties the list.
        return [.. received];
    }

    private sealed class ContactListener : Component
    {
        public List<string> Heard = [];
        public Action<Collider>? Entered;

        protected override void OnStarted()
        {
            // Limited to the one test that expects this line; elsewhere it would upset the
            // compared lists.
            if (Name == "Egg") Heard.Add($"{Name}: started");
        }

        protected override void OnContactEnter(Collider other)
        {
            // Written before the handler runs, so the lines that the handler causes come after it.
            Heard.Add($"{Name}: enter {other.Name}");
            Entered?.Invoke(other);
        }

        protected override void OnContactStay(Collider other) => Heard.Add($"{Name}: stay {other.Name}");

        protected override void OnContactExit(Collider other) => Heard.Add($"{Name}: exit {other.Name}");
    }

    private sealed class DestructionRecorder : Component
    {
        public List<string> Heard = [];

        protected override void OnDestroyed() => Heard.Add($"{Name}: destroyed");
    }
}
