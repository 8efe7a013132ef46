/*
 * Exercises tabbed overlays, plain overlays, modals and text templates in one small scene. The
 * TabOverlay builds a tab and a page for each entry of sectionData from the two templates, and the
 * tests read the result through GetVisiblePages. The constructor counts two different events:
 * changes records new section names of this book, while switches counts the static event of the
 * tab buttons. Calls such as Show act directly, and scripts supply taps and the back key.
 */
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Trellum.UI;
using Overlay = Game.App.Screens.Overlay;

namespace Game.Tests.App;

public sealed class OverlayTests : IDisposable
{
    /// <summary>
    /// A "#" on its own refers to the object that carries the component, so a tab is its own button
    /// and image. The page's title gets the section name in place of ${header}.
    /// </summary>
    private const string Templates = """
        "Tab": { "extends": "button", "TabButton": { "actualButton": "#", "button": "#", "buttonImage": "#" } },
        "Page": {
          "anchor": "fill", "TabSection": { "headerText": "#Title" },
          "#Title": { "anchor": "top", "size": [600, 60], "Label": {}, "TextTemplate": { "template": "${header} here" } }
        }
        """;

    /// <summary>
    /// Shown is activated by the book's onShow and Left by the back button's custom event, so their
    /// active state tells whether those events ran. Light and Modal start inactive on purpose.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Shown": { "active": false, "Image": {} },
            "#Book": {
              "anchor": "fill",
              "Trellum.UI.TabOverlay": {
                "root": "#Panel", "buttonsParent": "#Tabs", "sectionParent": "#Pages", "defaultTabButton": "Tab",
                "defaultTabSection": "Page",
                "onShow": ["#Shown Activate"],
                "sectionData": [{ "sectionName": "Toys" }, { "sectionName": "Food" }, { "sectionName": "Pets" }]
              },
              "#Panel": {
                "active": false, "anchor": "middle", "size": [800, 800], "#Tabs": { "anchor": "top", "Row": {} },
                "#Pages": { "anchor": "middle", "size": [600, 600] }
              }
            },
            "#Light": { "active": false, "Screens.Overlay": {}, "Image": {} },
            "#Modal": { "active": false, "Modal": { "closeButton": "#Cross" }, "#Cross": { "extends": "button", "at": [300, 0] } }
          },
          "#Back": { "BackButtonDelegate": { "action": "CustomEvent", "customEvent": ["#Left Activate"] }, "#Left": { "active": false } }
        }
        """;

    private readonly SmallGame game = new(Scene, Templates);
    private readonly TabOverlay book;
    private readonly List<string> changes = [];
    private int switches;

    public OverlayTests()
    {
        book = game.Get<TabOverlay>();
        book.OnSectionChangedEvent += changes.Add;
        TabButton.OnSectionSwitchedEvent += () => switches++;
    }

    public void Dispose() => game.Dispose();

    [Fact]
    public void A_tab_overlay_opens_at_its_first_section_and_switches_to_the_pressed_tab()
    {
        Assert.Equal("Toys", book.SectionName);
        book.Show();
        Assert.Equal(["Toys"], GetVisiblePages());
        // Opening at the default section raises the switch event but doesn't count as a change of
        // section.
        Assert.Equal((0, 1), (changes.Count, switches));
        game.Play("tap Tab[3]");
        Assert.Equal(["Pets"], GetVisiblePages());
        // Pressing the tab of the open section again adds no change, yet it raises the switch
        // event: one from Show and two from the taps make 3.
        game.Play("tap Tab[3]");
        Assert.Equal(["Pets"], changes);
        Assert.Equal(3, switches);
    }

    [Fact]
    public void Hiding_the_tab_of_the_current_section_selects_the_next_one_permanently()
    {
        book.HideSectionButton("Toys");
        book.Show();
        Assert.Equal(["Food"], GetVisiblePages());
        book.Dismiss();
        // Bringing the button back doesn't bring the selection back; Food, which replaced Toys,
        // stays selected when the book opens again.
        book.ShowSectionButton("Toys");
        book.Show();
        Assert.Equal(["Food"], GetVisiblePages());
    }

    [Fact]
    public void The_root_object_of_an_open_overlay_can_be_replaced()
    {
        book.Show();
        // Replacing the root hides the old panel together with its pages. Shown is already active
        // through onShow, so it is its disappearance on Dismiss that proves it has become the
        // root.
        book.SetRoot(game.Get<Image>("Shown").Object);
        Assert.Empty(GetVisiblePages());
        book.Dismiss();
        Assert.False(game.Get<Image>("Shown").Object.Active);
        book.Show();
        Assert.True(game.Get<Image>("Shown").Object.Active);
    }

    [Fact]
    public void A_section_can_be_opened_without_raising_the_show_and_switch_events()
    {
        // The page opens, but neither the switch event nor onShow takes place. The section change
        // is still reported, as the list of changes below shows.
        book.ShowSection("Pets", skipEvents: true);
        Assert.Equal(["Pets"], GetVisiblePages());
        Assert.Equal(0, switches);
        Assert.False(FindChild("Shown").Active);
        // An unknown section name changes nothing and adds no entry.
        book.ShowSection("Nothing");
        Assert.Equal(["Pets"], changes);
    }

    [Fact]
    public void Placeholders_stay_replaced_until_the_text_is_reset()
    {
        var text = game.Get<TextTemplate>();
        Assert.Equal("Toys here", text.Get<Label>()!.Text);
        // Reset goes back to "${header} here". The first replacement brings in new placeholders,
        // giving "{x}/{y} here", which the next two fill in. The last one finds no {x} any more,
        // so the 3 stays.
        text.Reset().Replace("${header}", "{x}/{y}").Replace("{x}", 3).Replace("{y}", 1.5f).Replace("{x}", 4);
        Assert.Equal("3/1.5 here", text.Get<Label>()!.Text);
        // The array is read as pairs of placeholder and value. Three entries leave {y} without a
        // value, so the call returns null and reports a problem under the object's name.
        Assert.Null(text.Replace(["{x}", "1", "{y}"]));
        Assert.Equal("Title: Replace invoked with odd number of arguments!", Assert.Single(game.Problems));
    }

    [Fact]
    public void An_overlay_that_starts_inactive_opens_at_the_first_call()
    {
        game.Get<Overlay>().Show();
        game.Get<Modal>().Open();
        Assert.True(FindChild("Light").Active);
        Assert.True(FindChild("Modal").Active);
        game.Play("tap Cross");
        Assert.False(FindChild("Modal").Active);
    }

    [Fact]
    public void The_back_key_closes_an_open_overlay_before_leaving_the_scene()
    {
        // The open overlay uses up the first Escape, so Left stays inactive. With nothing left to
        // close, the second one reaches the back button.
        game.Get<Overlay>().Show();
        game.Play("key Escape");
        Assert.False(FindChild("Light").Active);
        Assert.False(FindChild("Left").Active);
        game.Play("key Escape");
        Assert.True(FindChild("Left").Active);
    }

    private List<string> GetVisiblePages() => [.. book.Sections.Where(page => page.Object.IsActive).Select(page => page.Name)];

    /// <summary>
    /// Finds inactive objects too, unlike Scenes.Named, so that a test can check that something is
    /// hidden. It throws if no root has such a child.
    /// </summary>
    private static SceneObject FindChild(string name) =>
        Scenes.Active.Roots.Select(root => root.Child(name)).First(child => child is not null)!;
}
