using Engine.Drawing;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Filters the cells of a section.</summary>
public sealed class SortingTabButton : TabButton
{
    private Action<string, SortingTabButton?>? callback;

    /// <summary>The key of the filter; <see cref="ObjectPickerSection.MAIN_SORTING_KEY"/> shows all cells.</summary>
    public string SortingKey { get; private set; } = "";

    /// <param name="picture">Shown for players who can't read.</param>
    public void Draw(string displayName, string sortingKey, Action<string, SortingTabButton?> callback, Picture? picture = null)
    {
        SortingKey = sortingKey;
        this.callback = callback;
        ButtonText?.Text = displayName;
        if (picture is not null) ButtonImage.Picture = picture;
        ActualButton.OnClick -= OnClicked;
        ActualButton.OnClick += OnClicked;
        SetButtonVisualStatus(false);
    }

    public void OnSelect() => SetButtonVisualStatus(true);

    /// <summary>Shows the button as not chosen. Unlike other tabs, it has no section that would have to be closed.</summary>
    public new void Deselect() => SetButtonVisualStatus(false);

    public void ToggleButton(bool status) => ActualButton.Interactable = status;

    private void OnClicked()
    {
        callback.Raise(SortingKey, this);
        OnSelect();
    }
}
