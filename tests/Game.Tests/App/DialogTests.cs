/*
 * Tests the panel for entering a name and the confirmation dialog, with touches, typing and keys
 * as a player would use them. Both live in one scene, together with a handler for the back key, so
 * the tests can also check which of them reacts to Escape. Callbacks write to the received list,
 * whose content and order show what was called. Each test case gets a new instance, and with it a
 * new game and an empty list.
 */
using Engine.Drawing;
using Engine.Interface;
using Game.App;
using Game.App.Screens;

namespace Game.Tests.App;

public sealed class DialogTests : IDisposable
{
    /// <summary>
    /// The name panel comes before the question in the tree, which the test of the closing order
    /// relies on. "#Left" starts inactive and is activated by the scene's own back action, so it
    /// reveals whether the back key got through to the scene.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Name": {
              "EnterNamePanel": {
                "root": "#Panel", "inputField": "#Field", "submitButton": "#Submit", "errorText": "#Error", "characterLimit": 8,
                "nameEmptyErrorMessage": "empty", "nameTakenErrorMessage": "taken", "invalidNameErrorMessage": "invalid",
                "charLimitErrorMessage": "at most {0}"
              },
              "#Panel": {
                "active": false, "size": [900, 400], "Image": {},
                "#Field": {
                  "size": [400, 80], "Image": {}, "InputField": { "label": "#Text" }, "#Text": { "anchor": "fill", "Label": {} }
                },
                "#Submit": { "extends": "button", "at": [300, 0] },
                "#Error": { "active": false, "at": [0, 100], "Label": {} }
              }
            },
            "#Question": {
              "Trellum.UI.Overlay": { "root": "#Paper" },
              "ConfirmOverlay": {
                "confirmButton": "#Yes", "closeButton": "#No", "messageText": "#Message", "titleText": "#Title",
                "circleDisplayImage": "#Round", "wideImageParent": "#Round", "rectangleDisplayImage": "#Wide", "tallImageParent": "#Wide"
              },
              "#Paper": {
                "active": false, "size": [900, 400], "Image": {},
                "#Yes": { "extends": "button", "at": [300, 0] },
                "#No": { "extends": "button", "at": [-300, 0], "Button": { "onClick": ["ConfirmOverlay.DismissOverlay"] } },
                "#Message": { "Label": {} }, "#Title": { "at": [0, 100], "Label": {} },
                "#Round": { "Image": {} }, "#Wide": { "Image": {} }
              }
            }
          },
          "#Back": { "BackButtonDelegate": { "action": "CustomEvent", "customEvent": ["#Left Activate"] }, "#Left": { "active": false } }
        }
        """;

    private readonly SmallGame game = new(Scene);
    private readonly ConfirmOverlay question;
    private readonly List<string> received = [];

    public DialogTests() => question = game.Get<ConfirmOverlay>();

    public void Dispose() => game.Dispose();

    /// <summary>
    /// An error of null means that the name is accepted. Eight characters just fit the limit and
    /// nine do not. Names are compared with the taken ones without surrounding spaces and
    /// regardless of case, so " Mia " and "mIA" both clash with "Mia".
    /// </summary>
    [Theory]
    [InlineData("Mia 2", null)]
    [InlineData("12345678", null)]
    [InlineData("  Ann-Lee  ", null)] // surrounding spaces don't count
    [InlineData("   ", "empty")]
    [InlineData("mIA", "taken")]
    [InlineData(" Mia ", "taken")]
    [InlineData("Mi_a", "invalid")]
    [InlineData("Zoé", "invalid")]
    [InlineData("../Mia", "invalid")]
    [InlineData("123456789", "at most 8")]
    public void Only_a_valid_unused_name_can_be_submitted(string name, string? error)
    {
        var panel = game.Get<EnterNamePanel>();
        // The empty string among the taken names must not matter: a name of spaces only is
        // reported as empty, not as taken.
        panel.Show(received.Add, ["Mia", ""]);
        Assert.False(game.Get<Button>("Submit").Interactable);
        game.Play($"type \"{name}\"");
        // Reads the text only while the label is active, because a hidden label may still hold
        // some text.
        Assert.Equal(error, game.Get<Label>("Error") is { Object.Active: true } shown ? shown.Text : null);
        game.Play("key Enter, wait 0.1");
        Assert.Equal(error is not null, game.Get<InputField>().IsFocused); // after an error the player can go on typing
        // The callback gets the trimmed name, for example "Ann-Lee" for "  Ann-Lee  ".
        Assert.Equal(error is null ? [name.Trim()] : [], received);
        Assert.Equal(error is not null, panel.IsOverlayActive);
    }

    [Fact]
    public void A_suggested_name_can_be_submitted_at_once_or_replaced_by_typing()
    {
        var panel = game.Get<EnterNamePanel>();
        // The second round calls Show while the panel is already open, and the suggestion must
        // still be ready to submit.
        for (var time = 0; time < 2; time++)
        {
            panel.Show(received.Add, [], "Mia");
            Assert.True(game.Get<Button>("Submit").Interactable);
        }
        // Typing replaces the suggestion as a whole: the result is "Ann", not "MiaAnn".
        game.Play("type Ann");
        Assert.Equal("Ann", panel.EnteredName);
        // Escape cancels: the panel closes and forgets the name, and nothing is submitted.
        game.Play("key Escape");
        Assert.False(panel.IsOverlayActive);
        Assert.Equal("", panel.EnteredName);
        Assert.Empty(received);
        // The panel must work again after being cancelled, and Enter alone now submits the
        // suggestion.
        panel.Show(received.Add, [], "Mia");
        game.Play("key Enter");
        Assert.Equal("Mia", Assert.Single(received));
    }

    [Fact]
    public void A_confirmation_dialog_can_open_after_a_delay()
    {
        question.WaitAndShow(() => received.Add("yes"), "Now?");
        // The delay ends between 0.7 and 0.9 seconds: the dialog is still closed here, and 0.2
        // seconds later its button can be tapped.
        game.Run(0.7);
        Assert.False(question.Overlay.IsOverlayActive);
        game.Run(0.2);
        game.Play("tap Yes");
        Assert.Equal("yes", Assert.Single(received));
    }

    [Fact]
    public void Confirming_a_dialog_calls_back_once_and_closes_the_dialog()
    {
        question.Show(callback: () => received.Add("yes"), message: "Sure?", onDismissCallback: () => received.Add("closed"));
        game.Play("tap Yes, wait 0.1");
        // Calls the button directly instead of tapping the screen, so the click arrives even
        // though the dialog has been confirmed. Neither callback may run again.
        question.ConfirmButton.Click(); // children often tap twice
        Assert.Equal(["yes", "closed"], received);
        Assert.False(question.Overlay.IsOverlayActive);
    }

    [Fact]
    public void Callbacks_of_an_earlier_dialog_are_not_called_for_the_next_one()
    {
        question.Show(callback: () => received.Add("yes"), onCloseButtonPressedCallback: () => received.Add("no"));
        game.Play("tap Yes, wait 0.1");
        // This call passes no callbacks, which must clear those of the first dialog. If the old
        // one for the close button were kept, tapping No would add "no".
        question.Show(message: "And this?");
        game.Play("tap No");
        Assert.Equal("yes", Assert.Single(received));
    }

    [Fact]
    public void A_dialog_set_to_stay_open_calls_back_at_every_confirmation()
    {
        // Set before Show, which must not reset it. The second tap reaches the button only because
        // the dialog is still open.
        question.SetShouldNotDismissOverlay(true);
        question.Show(callback: () => received.Add("yes"));
        game.Play("tap Yes, tap Yes");
        Assert.Equal(["yes", "yes"], received);
    }

    [Fact]
    public void The_back_key_declines_an_open_dialog_instead_of_leaving_the_scene()
    {
        question.Show(
            callback: () => received.Add("yes"), onDismissCallback: () => received.Add("closed"),
            onCloseButtonPressedCallback: () => received.Add("no"));
        game.Play("key Escape");
        // Escape acts like the close button: the dismissal is reported first, then the refusal,
        // and "yes" is never called.
        Assert.Equal(["closed", "no"], received);
        Assert.False(question.Overlay.IsOverlayActive);
        // The scene's own back action would have activated this object.
        Assert.False(game.Get<BackButtonDelegate>().Object.Child("Left")!.Active);
    }

    [Fact]
    public void The_back_key_closes_the_dialog_that_was_opened_last()
    {
        question.Show();
        game.Get<EnterNamePanel>().Show(null, []); // this panel comes earlier in the tree
        // If the order in the tree decided, the question could close first. The order of opening
        // decides, so the name panel goes first and the question needs a second Escape.
        game.Play("key Escape");
        Assert.Equal((false, true), (game.Get<EnterNamePanel>().IsOverlayActive, question.Overlay.IsOverlayActive));
        game.Play("key Escape");
        Assert.False(question.Overlay.IsOverlayActive);
    }

    [Fact]
    public void A_dialog_keeps_its_title_and_picture_if_the_next_question_has_none()
    {
        var photo = Picture.FromPixels(1, 1, [default]);
        // Registers the dialog's object as the only user of the picture, so the picture lives
        // until that use ends.
        TextureMemoryManager.Add(photo, question.Object);
        question.Show(title: "Café", displayTexture: photo, imageType: ConfirmOverlay.ImageType.Rectangle, message: "Open it?");
        question.Show(message: "Really?");
        Assert.Equal("Café", game.Get<Label>("Title").Text);
        Assert.Equal("Really?", game.Get<Label>("Message").Text);
        // The second Show replaces only the message. The rectangular picture stays in "Wide", and
        // "Round" stays off.
        Assert.Equal(
            (photo, true, false),
            (game.Get<Image>("Wide").Picture, game.Get<Image>("Wide").Object.Active, game.Get<Image>("Round").Object.Active));
        // Closing the dialog ends its use of the picture, which was the last one, so the picture
        // is destroyed.
        question.DismissOverlay();
        Assert.True(photo.IsDestroyed);
    }
}
