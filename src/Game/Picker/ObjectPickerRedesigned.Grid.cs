using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Touch;
using Game.WorldModel;
using static Game.Picker.DIYSpawnButton;

namespace Game.Picker;

// Filling the list. Cells of own items and samples of looks are moved into it, and returned afterwards.
public sealed partial class ObjectPickerRedesigned
{
    private const double MaxSecondsPerFrame = 0.01;

    [Setup] private List<ColumnSetup> columnSetups = [];

    private readonly List<SceneObject> activeButtons = [];
    private readonly Dictionary<SceneObject, (SceneObject Parent, int Index)> activeButtonOriginalParentMap = [];
    private ObjectPickerRoomButton? activeRoomButton;
    private Routine? fillRoutine;

    private ObjectPickerRoomButton? SelectedCategory =>
        tabOverlay.GetSection(tabOverlay.SectionName)?.Object.AllBelow<ObjectPickerRoomButton>().Find(static button => button.isSelected);

    /// <summary>Returns the shape of cells for a category of items.</summary>
    public static ObjectTypeCategory GetButtonType(ObjectType type) => type switch
    {
        ObjectType.Bed or ObjectType.Carpet or ObjectType.Cabinet or ObjectType.Utensil => ObjectTypeCategory.HorizonatalButton,
        ObjectType.Cupboard or ObjectType.Toilet or ObjectType.Dustbin or ObjectType.Fridge or ObjectType.Light or ObjectType.Shower
            or ObjectType.WashBasin or ObjectType.Mirror => ObjectTypeCategory.VerticalButton,
        ObjectType.Shelf or ObjectType.StaticBG or ObjectType.Food or ObjectType.Table or ObjectType.Sofa or ObjectType.Chair
            or ObjectType.Object or ObjectType.Frame or ObjectType.Plant or ObjectType.Stove or ObjectType.Toiletries =>
            ObjectTypeCategory.SquareButton,
        _ => ObjectTypeCategory.None,
    };

    /// <summary>Lists the items of a category. If they are listed already, the list isn't scrolled back.</summary>
    private void FetchObject(ObjectPickerRoom room, ObjectType type, SceneObject buttonParent, ObjectPickerRoomButton roomButton)
    {
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT);
        if (roomButton == activeRoomButton && activeButtons.Count > 0) return;
        DisableAllButtonsAndClear();
        Choose(roomButton);
        buttonParent.FindAbove<ScrollView>()?.NormalizedPosition = Vector2.UnitY;
        if (buttonParent.Get<Grid>() is { } grid) FindSetup(room, type)?.Apply(grid);
        if (room == ObjectPickerRoom.Background) ShowLooks(type, buttonParent);
        else fillRoutine = StartRoutine(Fill(room, type, buttonParent));
    }

    /// <summary>Returns the layout of a list. If it has two columns, the shape of its cells depends on the category.</summary>
    private ColumnSetup? FindSetup(ObjectPickerRoom room, ObjectType type)
    {
        var columns = GetColumnCount(room, type);
        var hasShape = columns == 2 && room is not (ObjectPickerRoom.DIY or ObjectPickerRoom.Background)
            && GetButtonType(type) != ObjectTypeCategory.None;
        var shape = hasShape ? GetButtonType(type) : ObjectTypeCategory.SquareButton;
        return columnSetups.Find(setup => setup.columns == columns && setup.shape == shape);
    }

    /// <summary>Returns the number of columns: three for small items, four for colours.</summary>
    private static int GetColumnCount(ObjectPickerRoom room, ObjectType type) => type switch
    {
        ObjectType.Object or ObjectType.Food => room == ObjectPickerRoom.DIY ? 2 : 3,
        ObjectType.Hooks or ObjectType.Utensil or ObjectType.Toiletries => 3,
        ObjectType.WallColor or ObjectType.FloorColor => 4,
        _ => 2,
    };

    /// <summary>Marks a category as chosen. From now on, its section opens with it.</summary>
    private void Choose(ObjectPickerRoomButton roomButton)
    {
        activeRoomButton.Alive()?.SetSelected(false);
        foreach (var other in roomButton.Object.Parent!.AllBelow<ObjectPickerRoomButton>()) other.isSelected = other == roomButton;
        activeRoomButton = roomButton;
        roomButton.SetSelected(true);
    }

    private void ClickActiveRoomButton()
    {
        if (tabOverlay.IsOverlayActive) SelectedCategory?.OnClick();
    }

    /// <summary>Refills the list after an item was added.</summary>
    private void RefillActiveRoom()
    {
        DisableAllButtonsAndClear();
        ClickActiveRoomButton();
    }

    /// <summary>Adds the cells to the list, spread over several frames.</summary>
    private IEnumerator<Wait> Fill(ObjectPickerRoom room, ObjectType type, SceneObject buttonParent)
    {
        var section = buttonParent.FindAbove<ObjectPickerSection>();
        List<DIYSpawnButton> cells = [.. FindOwn(room, type).Reverse()]; // the newest first
        foreach (var cell in cells) MoveToList(cell.Object, buttonParent);
        var shownCount = 0;
        var start = Time.Real;
        foreach (var data in FindPremade(room, type))
        {
            if (objectPicker.GetButton(data, buttonParent) is { } cell)
            {
                cells.Add(cell);
                activeButtons.Add(cell.Object);
            }
            if (Time.Real - start < MaxSecondsPerFrame) continue;
            ShowNewCells();
            yield return Wait.Frame;
            start = Time.Real;
        }
        ShowNewCells();

        // Added together, because the list would otherwise be laid out anew for each cell.
        void ShowNewCells()
        {
            for (; shownCount < cells.Count; shownCount++) section?.AddButtonToDIYObjectsList(cells[shownCount]);
        }
    }

    private void MoveToList(SceneObject button, SceneObject buttonParent)
    {
        activeButtonOriginalParentMap[button] = (button.Parent!, button.SiblingIndex);
        button.SetParent(buttonParent, keepWorldTransform: false);
        activeButtons.Add(button);
    }

    private void DisableAllButtonsAndClear()
    {
        StopRoutine(fillRoutine);
        activeRoomButton.Alive()?.FindAbove<ObjectPickerSection>()?.ClearDIYObjectsList();
        // In reverse order, so that each cell returns to its former index.
        for (var i = activeButtons.Count - 1; i >= 0; i--)
            if (!activeButtons[i].IsDestroyed) RemoveFromList(activeButtons[i]);
        activeButtons.Clear();
        activeButtonOriginalParentMap.Clear();
        ChoosePreviewedLooks();
    }

    private void RemoveFromList(SceneObject button)
    {
        if (activeButtonOriginalParentMap.TryGetValue(button, out var original) && !original.Parent.IsDestroyed)
        {
            button.SetParent(original.Parent, keepWorldTransform: false);
            button.SiblingIndex = original.Index;
            return;
        }
        if (button.Get<DIYSpawnButton>() is { } cell) objectPicker.RemoveButton(cell);
        button.Active = false;
        button.Destroy();
    }

    /// <summary>The layout of a list with a certain number of columns.</summary>
    public sealed class ColumnSetup
    {
        [Setup] public Vector2 cell { get; private set; }
        [Setup] public Vector2 spacing { get; private set; }
        [Setup] public Edges padding { get; private set; }
        [Setup] public int columns { get; private set; }
        [Setup] public ObjectTypeCategory shape { get; private set; } = ObjectTypeCategory.SquareButton;

        internal void Apply(Grid grid)
        {
            grid.Cell = cell;
            grid.Spacing = spacing;
            grid.Padding = padding;
            grid.Columns = columns;
        }
    }
}
