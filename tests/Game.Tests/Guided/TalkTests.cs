/*
 * Checks how DialogueManager leads through a dialogue, with a small scene and three dialogues
 * written as JSON. Talk starts a dialogue, taps on the screen or on a chosen button advance it,
 * and VisibleParts sums up what is shown as one string. The field ends counts finished
 * conversations, which tells a dialogue that ended from one that was cancelled or replaced.
 */
using Engine.Content;
using Engine.Interface;
using Game.Guided.Talking;
using Game.Tests.App;

namespace Game.Tests.Guided;

public sealed class TalkTests : IDisposable
{
    /// <summary>
    /// The order of the parts matters, since VisibleParts lists them in it. All but Sign start
    /// inactive, so a visible part was shown by the manager. Vessa has separate boxes for speech
    /// and thought, GanGan has one for speech.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "DialogueManager": {
              "tutorialBackground": "#Shade", "moveAheadButton": "#Anywhere", "continueButton": "#Next",
              "characterDataList": [
                {
                  "speaker": "Vessa",
                  "speakingCharacter": {
                    "character": "#Fox", "dialogueBox": "#FoxSays", "dialogueText": "#FoxSays", "thoughtBubbleDialogueBox": "#FoxThinks",
                    "thoughtBubbleBox": "#FoxThinks"
                  }
                },
                { "speaker": "GanGan", "speakingCharacter": { "character": "#Owl", "dialogueBox": "#OwlSays", "dialogueText": "#OwlSays" } }
              ]
            },
            "#Shade": { "active": false }, "#Fox": { "active": false }, "#Owl": { "active": false },
            "#FoxSays": { "active": false, "Label": {} }, "#FoxThinks": { "active": false, "Label": {} },
            "#OwlSays": { "active": false, "Label": {} },
            "#Anywhere": { "active": false, "anchor": "fill", "Image": {}, "Button": {} },
            "#Next": { "extends": "button", "active": false, "at": [0, -400] },
            "#Sign": { "extends": "button", "at": [0, 400] }
          }
        }
        """;

    /// <summary>
    /// Covers a change of box between One and Two, a change of speaker before Three, a dialogue of
    /// a single line and one without any.
    /// </summary>
    private const string Lines = """
        {
          "Dialogue": {
            "Both": {
              "dialogueData": [
                { "speaker": "Vessa", "dialogue": "One" }, { "speaker": "Vessa", "dialogueBoxType": "thought", "dialogue": "Two" },
                { "speaker": "GanGan", "dialogue": "Three" }
              ]
            },
            "Owl": { "dialogueData": [{ "speaker": "GanGan", "dialogue": "Four" }] },
            "Nothing": {}
          }
        }
        """;

    private readonly SmallGame game = new(Scene, assets: Lines);
    private int ends;

    public TalkTests() => DialogueManager.OnFinishedConversationEvent += CountEnd;

    private DialogueManager Guides => game.Get<DialogueManager>();

    /// <summary>The texts and names of all parts of the guides that are visible.</summary>
    private string VisibleParts =>
        string.Join(
            ' ',
            Guides.Object.Children.Where(static part => part.Active && part.Name != "Sign")
                .Select(static part => part.Get<Label>()?.Text ?? part.Name));

    public void Dispose()
    {
        // The event is static, so it would otherwise keep this test alive and go on calling
        // CountEnd during later tests.
        DialogueManager.OnFinishedConversationEvent -= CountEnd;
        game.Dispose();
    }

    [Fact]
    public void Each_tap_shows_the_next_line_with_only_the_characters_of_the_dialogue()
    {
        Talk("Both");
        // Owl is visible from the first line, though it speaks only in the third: characters are
        // shown for the whole dialogue.
        Assert.Equal("Shade Fox Owl One Anywhere Next", VisibleParts);
        game.Play("tap screen 300 300");
        Assert.Equal("Shade Fox Owl Two Anywhere Next", VisibleParts);
        game.Play("tap screen 300 300");
        Assert.Equal("Shade Fox Owl Three Anywhere Next", VisibleParts);
        // No fourth line exists, so this tap hides everything and counts one end.
        game.Play("tap screen 300 300");
        Assert.Equal(("", 1, false), (VisibleParts, ends, Guides.IsTalking));
        Talk("Owl");
        Assert.Equal("Shade Owl Four Anywhere Next", VisibleParts);
        // A dialogue without lines ends at once, without a tap. This makes the second end; the
        // owl's dialogue, which it replaces, isn't counted.
        Talk("Nothing");
        Assert.Equal(("", 2), (VisibleParts, ends));
    }

    [Fact]
    public void Another_button_can_advance_a_dialogue_until_its_end()
    {
        Talk("Owl", "Sign");
        // With a button of its own, the dialogue leaves Anywhere and Next hidden, so Sign is the
        // way to go on.
        Assert.Equal("Shade Owl Four", VisibleParts);
        game.Play("tap Sign");
        Assert.Equal(("", 1), (VisibleParts, ends));
        // The button has to be let go at the end of the dialogue, or this tap could count a second
        // end.
        game.Play("tap Sign");
        Assert.Equal(1, ends);
    }

    [Fact]
    public void The_button_of_an_interrupted_dialogue_does_not_advance_the_next_one()
    {
        Talk("Both");
        Guides.CancelDialogue();
        // Cancelling hides the parts as an ending does, but doesn't raise the event.
        Assert.Equal(("", 0), (VisibleParts, ends));
        Talk("Both", "Sign");
        // Replaces the dialogue that listens to Sign while it is still at its first line.
        Talk("Both");
        game.Play("tap Sign, tap screen 300 300");
        // Of the two taps, the one on the screen may count. If Sign still worked, Three would be
        // shown.
        Assert.Equal("Shade Fox Owl Two Anywhere Next", VisibleParts);
    }

    [Fact]
    public void A_dialogue_started_at_the_end_of_another_one_is_shown()
    {
        var isAdded = false;
        // Add runs while the owl's dialogue is ending. The parts must be hidden before the event
        // or left alone after it, or the new dialogue would vanish at once.
        DialogueManager.OnFinishedConversationEvent += Add;
        Talk("Owl");
        game.Play("tap screen 300 300");
        Assert.Equal("Shade Fox Owl One Anywhere Next", VisibleParts);
        game.Play("tap screen 300 300");
        // One tap moves on by one line, so the first dialogue has left no second handler on the
        // button.
        Assert.Equal("Shade Fox Owl Two Anywhere Next", VisibleParts);
        DialogueManager.OnFinishedConversationEvent -= Add;

        void Add()
        {
            if (!isAdded) Talk("Both");
            // Keeps a later end from starting the dialogue over again.
            isAdded = true;
        }
    }

    /// <summary>
    /// Without a button name, null is passed on and the dialogue uses Anywhere and Next.
    /// </summary>
    private void Talk(string dialogue, string? button = null) =>
        Guides.Inititialize(Assets.Get<Dialogue>(dialogue), button is null ? null : game.Get<Button>(button));

    private void CountEnd() => ends++;
}
