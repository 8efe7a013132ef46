using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;

namespace Game.Picker.Editing;

/// <summary>Lists what was made of one type, the newest first. A tap enlarges an entry; a tap on an empty cell opens the camera.</summary>
public abstract class CreationList : Component
{
    private const int MinRows = 3;

    [Setup] private SceneObject list = null!;
    [Setup] private Button cellPrefab = null!;
    [Setup] private Picture filledCell = null!;
    [Setup] private Picture emptyCell = null!;

    private readonly List<Button> cells = [];

    [Setup] protected ObjectOverlay objectOverlay { get; private set; } = null!;

    /// <summary>The parent of the cells.</summary>
    protected SceneObject List => list;

    /// <summary>The number of entries. The last one is the newest.</summary>
    protected abstract int Count { get; }

    /// <summary>Updates the list, as entries may have been added or deleted since.</summary>
    protected override void OnEnabled()
    {
        var count = Count;
        var columns = list.Get<Grid>()!.Columns;
        var cellCount = columns * Math.Max(MinRows, (count + columns - 1) / columns);
        while (cells.Count < cellCount) AddCell(cells.Count);
        for (var i = 0; i < cells.Count; i++)
        {
            cells[i].Object.Active = i < cellCount;
            cells[i].Get<Image>()!.Picture = i < count ? filledCell : emptyCell;
            var photo = cells[i].Object.Children[0];
            photo.Get<Image>()!.Picture = i < count ? GetPhoto(count - 1 - i) : null;
            photo.LocalAngle = i < count ? GetRotation(count - 1 - i) : 0;
        }
        list.FindAbove<ScrollView>()?.NormalizedPosition = Vector2.UnitY;
    }

    protected abstract Picture? GetPhoto(int index);

    /// <summary>Returns the angle to which the player has turned an entry, in degrees anticlockwise.</summary>
    protected virtual float GetRotation(int index) => 0;

    protected abstract void ShowLarge(int index);

    protected abstract void OpenCamera();

    private void AddCell(int index)
    {
        var cell = cellPrefab.Object.Copy(list).Get<Button>()!;
        cell.Object.Name = $"{index + 1}";
        cell.OnClick += () => Choose(index);
        cells.Add(cell);
    }

    private void Choose(int index)
    {
        var count = Count;
        if (index >= count)
        {
            OpenCamera();
            return;
        }
        FindAbove<Trellum.UI.Overlay>()?.Dismiss();
        ShowLarge(count - 1 - index);
    }
}
