using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Game.Places;
using Trellum.UI;

namespace Game.Picker.People;

/// <summary>The row of characters' cells through which players scroll.</summary>
internal sealed class CharacterRow(ObjectPicker catalogue, CharacterPickerButton? cellPrefab, CharacterFilter? filter)
{
    private const float MinCellSpacing = 12; // between two cells

    private readonly OrderedDictionary<string, CharacterPickerButton> characterIdToButtonsMap = []; // by full name
    private HorizontalSlideView? horizontalSlideView;
    private float spacedAspect; // the screen's aspect ratio for which the cells are spaced

    /// <summary>The cells of all characters, the newest last.</summary>
    public IReadOnlyList<CharacterPickerButton> Cells => characterIdToButtonsMap.Values;

    /// <summary>The cells that the filter shows.</summary>
    public List<CharacterPickerButton> activeCharacterButtons => [.. Cells.Where(static cell => cell.Object.Active)];

    /// <summary>The number of characters to scroll through.</summary>
    public int Count => filter?.GetActiveCharacterCount() ?? Cells.Count;

    /// <summary>The index of the cell in the middle, among all that are shown.</summary>
    public int CurrentItem => SlideView?.CurrentItem ?? 0;

    public CharacterPickerButton? CurrentCell => activeCharacterButtons.ElementAtOrDefault(CurrentItem);

    private HorizontalSlideView? SlideView =>
        horizontalSlideView ??= catalogue.CharacterSection?.Object.FindBelow<HorizontalSlideView>(inactiveToo: true);

    /// <summary>Returns the cell of a character by its full name, or null if it has none.</summary>
    public CharacterPickerButton? Find(string objectName) => characterIdToButtonsMap.GetValueOrDefault(objectName);

    public void Add(CharacterPickerButton cell)
    {
        characterIdToButtonsMap[cell.objectName] = cell;
        catalogue.CharacterSection?.AddButtonToCharacterList(cell);
        ShowWhetherSpawned(cell);
        UpdateCount(Cells.Count, addsDots: true);
    }

    /// <summary>Removes the cell of a deleted character. Returns false if that has happened already.</summary>
    public bool Remove(CharacterPickerButton cell)
    {
        if (Find(cell.objectName) != cell) return false;
        characterIdToButtonsMap.Remove(cell.objectName);
        catalogue.CharacterSection?.RemoveButtonFromCharacterList(cell);
        SlideView?.RemoveLastScrollCircle();
        UpdateCount(Count, addsDots: false);
        return true;
    }

    public void UpdateCount(int characterCount, bool addsDots) => SlideView?.UpdateNumItems(characterCount, addsDots);

    /// <summary>Scrolls until a cell is in the middle.</summary>
    public void MoveToMiddle(CharacterPickerButton cell) => SlideView?.GoToSlide(activeCharacterButtons.IndexOf(cell));

    /// <summary>Scrolls until a cell is in view.</summary>
    public void ScrollTo(CharacterPickerButton cell) => catalogue.CharacterSection?.ScrollCharacter(activeCharacterButtons.IndexOf(cell));

    /// <summary>Updates the cells of all characters that have appeared in a place or left it.</summary>
    public void ShowWhetherSpawned()
    {
        foreach (var cell in Cells) ShowWhetherSpawned(cell);
    }

    /// <summary>Adapts the row if the window has been resized.</summary>
    /// <param name="isPadded">Whether there is space at both ends.</param>
    public void AdaptToWindow(bool isPadded)
    {
        if (Screen.Aspect == spacedAspect || SlideView is not { Object.IsActive: true }) return;
        UpdateCellSpacing();
        if (isPadded && Count > 0) SetPadding(true);
    }

    /// <summary>Spaces the cells so that the last one in view is cut in half, which shows that there are more.</summary>
    public void UpdateCellSpacing()
    {
        spacedAspect = Screen.Aspect;
        if (SlideView is not { } list || list.ContentParent.Get<Row>() is not { } row || cellPrefab is null) return;
        var cellWidth = Frame.Of(cellPrefab.Object).Size.X;
        var width = Frame.Of(list.Object).Size.X - cellWidth / 2;
        row.Spacing = width / MathF.Max(1, MathF.Floor(width / (cellWidth + MinCellSpacing))) - cellWidth;
    }

    /// <summary>
    /// Adds or removes space at both ends of the row, with which the first and the last character can be scrolled to the middle too.
    /// The character that is in the middle stays there.
    /// </summary>
    public void SetPadding(bool isOn)
    {
        if (SlideView is not { } list || list.ContentParent.Get<Row>() is not { } row || list.Get<ScrollView>() is not { } view) return;
        var shown = activeCharacterButtons;
        var middle = list.Object.Position.X;
        var index = isOn && !list.Enabled // before dressing mode, the list has no current character
            ? shown.IndexOf(shown.MinBy(cell => MathF.Abs(cell.Object.Position.X - middle))!)
            : Math.Clamp(CurrentItem, 0, shown.Count - 1);
        var viewWidth = Frame.Of(list.Object).Size.X;
        var cellWidth = Frame.Of(shown[index].Object).Size.X;
        var padding = isOn ? (viewWidth - cellWidth) / 2 : 0;
        row.Padding = new Edges(padding, 0, padding, 0);
        list.Enabled = isOn;
        var centre = padding + index * (cellWidth + row.Spacing) + cellWidth / 2;
        view.NormalizedPosition = new Vector2((centre - viewWidth / 2) / MathF.Max(1, Frame.Of(row.Object).Size.X - viewWidth), 0);
    }

    private static void ShowWhetherSpawned(CharacterPickerButton cell)
    {
        if (IsSpawned(cell.objectName)) cell.ForceSetSelected();
        else cell.ForceSetDeselected();
    }

    /// <summary>Whether a character is in the open place or, if that isn't an own one, anywhere else in the town.</summary>
    private static bool IsSpawned(string name) =>
        ObjectPickerDelegate.GetCharacterSpawner()?.HasSpawnedCharacter(name) == true
        || CharacterLocations.IsInOtherPlace(name);
}
