using System.Globalization;
using System.Text.RegularExpressions;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;

namespace Game.App.Screens;

/// <summary>Asks for a name. Only accepts names that aren't taken and are valid in file names.</summary>
public sealed partial class EnterNamePanel : Trellum.UI.Overlay
{
    private const string VALID_FILENAME_REGEX = @"^[A-Za-z0-9\- ]+$";

    [Setup] private InputField inputField = null!;
    [Setup] private Button submitButton = null!;
    [Setup] private Label errorText = null!;
    [Setup] private string nameEmptyErrorMessage = null!;
    [Setup] private string nameTakenErrorMessage = null!;
    [Setup] private string invalidNameErrorMessage = null!;
    [Setup] private string charLimitErrorMessage = null!; // {0} is replaced by the limit
    [Setup] private int characterLimit = 20;
    [Setup] private InteractionList onConfirmEvent = new();

    private HashSet<string> takenNamesLowercase = [];
    private Action<string>? onConfirmCallback;

    public string EnteredName
    {
        get => inputField.Text;
        set => inputField.Text = value;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        inputField.Changed += OnValueChanged;
        inputField.KeepsFocusOnEnter = true; // the player can correct a rejected name at once
        submitButton.OnClick += OnConfirm;
    }

    protected override void OnFrame()
    {
        if (IsOverlayActive && Keys.WentDown(Key.Enter) && submitButton.Interactable) submitButton.Click();
    }

    protected override void OnDestroyed()
    {
        inputField.Changed -= OnValueChanged;
        submitButton.OnClick -= OnConfirm;
    }

    /// <param name="onConfirm">Called with the name when the player confirms.</param>
    /// <param name="takenNames">Names that can't be used. Case is ignored.</param>
    /// <param name="defaultName">The initial text. It is selected, so that typing replaces it.</param>
    public void Show(Action<string>? onConfirm, IEnumerable<string> takenNames, string? defaultName = null)
    {
        onConfirmCallback = onConfirm;
        takenNamesLowercase =
            [.. takenNames.Where(static name => !string.IsNullOrWhiteSpace(name)).Select(static name => name.ToLowerInvariant())];
        Show();
        submitButton.Interactable = false;
        inputField.Focus();
        if (string.IsNullOrWhiteSpace(defaultName)) return;
        EnteredName = defaultName;
        inputField.SelectAll();
        OnValueChanged(defaultName);
    }

    public override void Dismiss()
    {
        onConfirmCallback = null;
        EnteredName = "";
        errorText.Object.Active = false;
        base.Dismiss();
    }

    // Validates the name without surrounding spaces, as it will be used.
    private void OnValueChanged(string text)
    {
        var error = FindError(text.Trim());
        submitButton.Interactable = error is null;
        errorText.Object.Active = error is not null;
        errorText.Text = error ?? "";
    }

    private string? FindError(string name)
    {
        if (name == "") return nameEmptyErrorMessage;
        if (takenNamesLowercase.Contains(name.ToLowerInvariant())) return nameTakenErrorMessage;
        if (!ValidName().IsMatch(name)) return invalidNameErrorMessage;
        if (name.Length > characterLimit) return charLimitErrorMessage.Replace("{0}", characterLimit.ToString(CultureInfo.CurrentCulture));
        return null;
    }

    private void OnConfirm()
    {
        EnteredName = EnteredName.Trim();
        onConfirmCallback.Raise(EnteredName);
        Dismiss();
        onConfirmEvent.InvokeAll();
    }

    [GeneratedRegex(VALID_FILENAME_REGEX)]
    private static partial Regex ValidName();
}
