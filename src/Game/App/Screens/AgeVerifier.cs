/*
 * Collects the four digits of a year, from OnNumberEntered or from the keyboard while the overlay
 * is active, and checks them once the fourth is in. The confirm button becomes usable only after
 * Validate accepts the year; with autoConfirm, OnConfirm runs at once instead. OnConfirm starts
 * Accept or Reject, which wait before they raise their events. After a successful confirmation,
 * isConfirmed blocks further digits and confirmations until ClearDigits resets the state.
 */
using System.Globalization;
using Engine.Animation;
using Engine.Content;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Game.App.Services;

namespace Game.App.Screens;

/// <summary>Asks for a year of birth before the area for grown-ups opens. The answer isn't remembered.</summary>
[NotForPacks]
public sealed class AgeVerifier : Component
{
    private const string ON_ERROR_ANIMATION_TRIGGER = "OnError";
    private const int Delete = -1;
    /// <summary>
    /// Lies outside 0 to 9, so that an entered 0 still counts as a digit and is shown.
    /// </summary>
    private const int Empty = -1;
    private const int EarliestYear = 2026; // replaces the current year if the computer's clock was reset, for example to 1970

    [Setup] private InteractionList onAgeVerificationSuccessfulEvent = new();
    [Setup] private InteractionList onAgeVerificationUnsuccessfulEvent = new();
    [Setup] private List<Label> yearText = null!;
    [Setup] private string emptyFieldText = "_";
    [Setup] private bool autoConfirm;
    [Setup] private float waitTimeOnAutoConfirm = 0.5f;
    [Setup] private float waitTimeOnError = 0.5f;
    [Setup] private int minYear = 1900;
    [Setup] private int minAge = 18;
    [Setup] private Button confirmButton = null!;
    [Setup] private Label errorText = null!;
    [Setup] private string invalidYearMessage = "Please enter a valid year.";
    [Setup] private string emptyYearErrorMessage = "Please enter a valid year.";
    [Setup] private string invalidAgeErrorMessage = "Please enter a valid year.";

    private readonly int[] enteredNumbers = [Empty, Empty, Empty, Empty];
    /// <summary>
    /// Both the count of digits and the index of the next free slot; the slots from here on hold
    /// Empty.
    /// </summary>
    private int numEnteredNumbers;
    private bool isConfirmed;
    private Routine? responseRoutine;
    private Trellum.UI.Overlay? overlay;
    private bool isReadingKeys;

    public event Action? OnAgeVerificationSuccessfulEvent;

    public event Action? OnAgeVerificationUnsuccessfulEvent;

    private bool IsComplete => numEnteredNumbers == enteredNumbers.Length;

    protected override void OnCreated()
    {
        confirmButton.OnClick += OnConfirm;
        // The next person to open the dialog may be a child.
        overlay = Get<Trellum.UI.Overlay>();
        overlay?.OnDismissedEvent += ClearInput;
        ClearInput();
    }

    protected override void OnFrame()
    {
        if (overlay is null) return;
        // Compares with the state of the last frame, so text input begins or ends once per change
        // of the overlay.
        if (isReadingKeys != overlay.IsOverlayActive) SetKeyboardEnabled(overlay.IsOverlayActive);
        if (isReadingKeys) HandleKeys();
    }

    protected override void OnDisabled()
    {
        if (isReadingKeys) SetKeyboardEnabled(false);
    }

    protected override void OnDestroyed()
    {
        confirmButton.OnClick -= OnConfirm;
        overlay?.OnDismissedEvent -= ClearInput;
    }

    /// <param name="number">A digit, or -1 to delete the last one.</param>
    [Operation]
    public void OnNumberEntered(int number)
    {
        if (isConfirmed) return;
        if (number == Delete) DeleteLastDigit();
        else if (!IsComplete) enteredNumbers[numEnteredNumbers++] = number;
        // Hidden before the checks below, since they may show an error again.
        errorText.Object.Active = false;
        if (!IsComplete) confirmButton.Interactable = false;
        else if (autoConfirm) OnConfirm();
        else Validate();
        ShowDigits();
    }

    [Operation]
    public void OnConfirm()
    {
        if (isConfirmed) return;
        isConfirmed = Validate();
        if (!isConfirmed) ShowError(invalidAgeErrorMessage);
        // A Reject still waiting from an earlier attempt would otherwise clear the digits during
        // the new response.
        this.EnsureCoroutineStopped(ref responseRoutine);
        responseRoutine = StartRoutine(isConfirmed ? Accept() : Reject());
    }

    /// <summary>Deletes all digits and hides the error.</summary>
    [Operation]
    public void ClearInput()
    {
        // Also cancels a waiting Accept, so dismissing the overlay during the delay keeps the
        // success events from being raised.
        this.EnsureCoroutineStopped(ref responseRoutine);
        errorText.Object.Active = false;
        ClearDigits();
    }

    private void SetKeyboardEnabled(bool on)
    {
        isReadingKeys = on;
        if (on) TextInput.Begin(default, default);
        else TextInput.End();
    }

    /// <summary>Handles digits, Backspace and Enter on the keyboard.</summary>
    private void HandleKeys()
    {
        foreach (var letter in TextInput.Typed)
        {
            if (char.IsAsciiDigit(letter)) OnNumberEntered(letter - '0');
            else if (letter == '\b') OnNumberEntered(Delete);
        }
        // Enter works only while the button does, so a year that Validate hasn't accepted can't be
        // confirmed this way.
        if (Keys.WentDown(Key.Enter) && confirmButton.Interactable) confirmButton.Click();
    }

    private IEnumerator<Wait> Accept()
    {
        // The delay also applies when the player presses the button, not just with autoConfirm.
        yield return Wait.Seconds(waitTimeOnAutoConfirm);
        onAgeVerificationSuccessfulEvent.InvokeAll();
        OnAgeVerificationSuccessfulEvent.Raise();
    }

    private IEnumerator<Wait> Reject()
    {
        yield return Wait.Seconds(waitTimeOnError);
        onAgeVerificationUnsuccessfulEvent.InvokeAll();
        OnAgeVerificationUnsuccessfulEvent.Raise();
        // The error stays visible until the next digit, because it explains why the digits have disappeared.
        ClearDigits();
    }

    private bool Validate()
    {
        // The digits 1, 9, 8, 5 become 1, 19, 198 and 1985. IsComplete is tested first, so the -1
        // of an empty slot never enters the sum.
        var isValid = IsComplete && IsOldEnough(enteredNumbers.Aggregate(0, static (year, digit) => year * 10 + digit));
        if (!isValid) ShowError(numEnteredNumbers == 0 ? emptyYearErrorMessage : invalidYearMessage);
        else
        {
            errorText.Object.Active = false;
            confirmButton.Interactable = true;
        }
        return isValid;
    }

    private bool IsOldEnough(int year)
    {
        var now = Math.Max(ExternalServices.Now.Year, EarliestYear);
        // Only years are compared, not birthdays: in 2026 with a minimum age of 18, 2008 passes
        // and 2009 doesn't. A year after the current one or before minYear fails as well.
        return year >= minYear && year <= now && now - year >= minAge;
    }

    private void ShowError(string message)
    {
        Get<Animator>()?.SetTrigger(ON_ERROR_ANIMATION_TRIGGER);
        errorText.Text = message;
        errorText.Object.Active = true;
        confirmButton.Interactable = false;
    }

    private void DeleteLastDigit()
    {
        // The count drops first and then points at the last digit. With no digits left, deleting
        // does nothing.
        if (numEnteredNumbers > 0) enteredNumbers[--numEnteredNumbers] = Empty;
    }

    private void ClearDigits()
    {
        Array.Fill(enteredNumbers, Empty);
        numEnteredNumbers = 0;
        isConfirmed = false;
        confirmButton.Interactable = false;
        ShowDigits();
    }

    private void ShowDigits()
    {
        // Bounded by both lengths, so the content may provide fewer or more labels than there are
        // digits.
        for (var i = 0; i < yearText.Count && i < enteredNumbers.Length; i++)
            yearText[i].Text = enteredNumbers[i] == Empty ? emptyFieldText : enteredNumbers[i].ToString(CultureInfo.InvariantCulture);
    }
}
