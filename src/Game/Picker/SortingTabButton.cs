using Engine.Drawing;
using Engine.Objects;
using Trellum.UI;

namespace Game.Picker;

/// <summary>Leaves only the cells of one sort on a page.</summary>
public sealed class SortingTabButton : TabButton
{
    private Action<string, SortingTabButton?>? callback;

    /// <summary>The sort; <see cref="ObjectPickerSection.MAIN_SORTING_KEY"/> for all.</summary>
    public string SortingKey { get; private set; } = "";

    /// <param name="picture">Says the same without words.</param>
    public void Draw(string displayName, string sortingKey, Action<string, SortingTabButton?> callback, Picture? picture = null)
    {
        (SortingKey, this.callback) = (sortingKey, callback);
        ButtonText?.Text = displayName;
        if (picture is not null) ButtonImage.Picture = picture;
        ActualButton.OnClick -= OnClicked;
        ActualButton.OnClick += OnClicked;
        SetButtonVisualStatus(false);
    }

    public void OnSelect() => SetButtonVisualStatus(true);

    /// <summary>Only looks as if it were not chosen: it has no page of its own that could be closed.</summary>
    public new void Deselect() => SetButtonVisualStatus(false);

    public void ToggleButton(bool status) => ActualButton.Interactable = status;

    private void OnClicked()
    {
        callback.Raise(SortingKey, this);
        OnSelect();
    }
}
