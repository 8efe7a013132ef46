/*
 * Tests the age check that guards the part for grown-ups, and the terms that need to be accepted.
 * Each test must call Open first, because it builds the game with or without automatic
 * confirmation, and Dispose needs that game too. Digits then go in through Enter, the keyboard or
 * direct calls, and the tests compare the shown year, the error and the counts of passed and
 * refused checks. The check decides only some time after the confirmation, so tests run the game
 * before they look at the counts.
 */
using Engine.Input;
using Engine.Interface;
using Engine.Storage;
using Game.App.Screens;
using Game.App.Services;
using Game.Map.GrownUps;

namespace Game.Tests.App;

public sealed class GateTests : IDisposable
{
    /// <summary>
    /// AUTO is not valid here as it stands; Open replaces it with true or false before the scene is
    /// loaded.
    /// </summary>
    private const string Scene = """
        {
          "extends": "stage",
          "#Screen": {
            "#Gate": {
              "Trellum.UI.Overlay": { "root": "#Paper" },
              "AgeVerifier": {
                "autoConfirm": AUTO, "yearText": ["#A", "#B", "#C", "#D"], "confirmButton": "#Confirm", "errorText": "#Error",
                "invalidYearMessage": "year", "emptyYearErrorMessage": "empty", "invalidAgeErrorMessage": "age"
              },
              "#Paper": {
                "active": false, "size": [900, 400], "Image": {}, "#A": { "Label": {} }, "#B": { "Label": {} }, "#C": { "Label": {} },
                "#D": { "Label": {} }, "#Error": { "Label": {} }, "#Confirm": { "extends": "button" }
              }
            },
            "#Terms": {
              "Trellum.UI.Overlay": { "root": "#Text" }, "TermsAndConditionsMessageManager": { "overlay": "#" },
              "#Text": { "active": false }
            }
          }
        }
        """;

    private SmallGame game = null!;
    private AgeVerifier gate = null!;
    private int passed;
    private int refused;

    /// <summary>
    /// Places without a digit show "_", so "199_" means that three digits are entered.
    /// </summary>
    private string Digits => string.Concat(new[] { "A", "B", "C", "D" }.Select(name => game.Get<Label>(name).Text));

    /// <summary>
    /// Null while the label is hidden, whatever text it holds.
    /// </summary>
    private string? Error => game.Get<Label>("Error") is { Object.Active: true } shown ? shown.Text : null;

    public void Dispose() => game.Dispose();

    [Theory]
    [InlineData(18, true)] // the year is enough, whatever the birthday
    [InlineData(17, false)]
    [InlineData(-1, false)]
    [InlineData(60, true)]
    [InlineData(300, false)]
    public void Only_the_birth_year_of_an_adult_passes_the_age_check(int age, bool mayPass)
    {
        Open(autoConfirm: true);
        // Counted back from the game's own clock, so the cases hold in any year. An age of -1
        // gives next year, and 300 a year too long ago to be believed.
        var year = $"{ExternalServices.Now.Year - age}";
        Enter(year + "7"); // a fifth digit is ignored
        // The year is complete but nothing is decided yet; the automatic confirmation follows
        // within 0.6 seconds. A refusal then also clears the digits for another try.
        Assert.Equal((year, 0, 0), (Digits, passed, refused));
        game.Run(0.6);
        Assert.Equal(mayPass ? (year, 1, 0, null) : ("____", 0, 1, "age"), (Digits, passed, refused, Error));
    }

    /// <summary>The clock of some old laptops shows 1970 after each start.</summary>
    [Fact]
    public void Adults_pass_the_age_check_even_if_the_clock_shows_1970()
    {
        Open(autoConfirm: true);
        new TestClock().SetYear(1970);
        // Both years lie after 1970, so subtracting from the clock's year would give negative ages
        // such as 1970 - 1990 = -20. Still, 2019 must be refused and 1990 must pass.
        Enter("2019");
        game.Run(0.6);
        Enter("1990");
        game.Run(0.6);
        Assert.Equal((1, 1), (passed, refused));
    }

    [Fact]
    public void Only_a_complete_and_valid_birth_year_can_be_confirmed()
    {
        Open(autoConfirm: false);
        var confirm = game.Get<Button>("Confirm");
        // -1 deletes the last digit, and does nothing if there is none.
        gate.OnNumberEntered(-1);
        Enter("199");
        Assert.Equal(("199_", false, null), (Digits, confirm.Interactable, Error));
        Enter("0");
        Assert.True(confirm.Interactable);
        // Two deletions turn 1990 into 19, and the next 0 makes it 190.
        gate.OnNumberEntered(-1);
        gate.OnNumberEntered(-1);
        Enter("0");
        // The direct call gets past the disabled button. An incomplete year must not pass, but its
        // digits stay so that it can be completed.
        gate.OnConfirm();
        Assert.Equal(("190_", false, "age"), (Digits, confirm.Interactable, Error));
        Enter("0");
        Assert.Equal((true, null), (confirm.Interactable, Error));
        game.Play("tap Confirm, tap Confirm, wait 1"); // the second tap has no effect
        Assert.Equal((1, 0), (passed, refused));
    }

    [Fact]
    public void The_birth_year_can_be_typed_on_the_keyboard()
    {
        Open(autoConfirm: false);
        // \b is the backspace character: 1989 becomes 198, then 1985 with the 5, and the x is
        // ignored.
        game.Play("wait 0.1, type 1989\b5x, wait 0.1, key Enter, wait 1");
        Assert.Equal(("1985", 1), (Digits, passed));
        // Closing the check must also end text input, or the keyboard would stay in use.
        gate.Get<Trellum.UI.Overlay>()!.Dismiss();
        game.Run(0.1);
        Assert.False(TextInput.IsActive);
    }

    [Fact]
    public void Closing_the_age_check_clears_the_year_and_cancels_a_pending_confirmation()
    {
        Open(autoConfirm: false);
        Enter("1980");
        gate.OnConfirm();
        // Lets the first confirmation pass, so that passed is 1 from here on.
        game.Run(1);
        var overlay = gate.Get<Trellum.UI.Overlay>()!;
        overlay.Dismiss();
        overlay.Show();
        Assert.Equal(("____", false, null), (Digits, game.Get<Button>("Confirm").Interactable, Error));
        // The button is disabled after reopening, so this tap must not count.
        game.Play("tap Confirm, wait 1");
        Enter("1980");
        gate.OnConfirm();
        // Closing cancels the confirmation that is still waiting, so passed stays at 1.
        overlay.Dismiss(); // before the gate opens
        game.Run(1);
        Assert.Equal((1, 0), (passed, refused));
    }

    [Fact]
    public void The_terms_need_to_be_accepted_only_once()
    {
        Open(autoConfirm: false);
        var terms = game.Get<TermsAndConditionsMessageManager>();
        var accepted = 0;
        TermsAndConditionsMessageManager.OnTermsAndConditionsAcceptedEvent += () => accepted++;
        terms.CheckTermsAlreadyAccepted();
        // Closing the terms is not accepting them, and the check before it found no earlier
        // consent, so there is no event so far.
        terms.DismissOverlay();
        Assert.Equal(0, accepted);
        terms.Get<Trellum.UI.Overlay>()!.Show();
        terms.OnAccepted();
        // The first event comes from OnAccepted and the second from this check, which finds the
        // stored consent and reports it without asking again.
        terms.CheckTermsAlreadyAccepted();
        Assert.Equal((2, false, true), (accepted, terms.Object.Child("Text")!.Active, Settings.GetFlag("terms_and_condition_accepted")));
    }

    private void Open(bool autoConfirm)
    {
        game = new SmallGame(Scene.Replace("AUTO", autoConfirm ? "true" : "false"));
        gate = game.Get<AgeVerifier>();
        gate.OnAgeVerificationSuccessfulEvent += () => passed++;
        gate.OnAgeVerificationUnsuccessfulEvent += () => refused++;
        // Shown only after the handlers are attached, so that no result is missed.
        gate.Get<Trellum.UI.Overlay>()!.Show();
    }

    private void Enter(string digits)
    {
        // Subtracting '0' turns a character into its number, '7' into 7, so the text may hold only
        // the digits 0 to 9.
        foreach (var digit in digits) gate.OnNumberEntered(digit - '0');
    }
}
