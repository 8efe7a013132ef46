using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Touch;
using Game.WorldModel;
using static Game.Picker.DIYSpawnButton;

namespace Game.Picker;

// Filling the list. What lives elsewhere is only borrowed, and goes back.
public sealed partial class ObjectPickerRedesigned
{
    private const double WorkInAFrame = 0.01; // seconds

    [Setup] private List<ColumnSetup> columnSetups = [];

    private readonly List<SceneObject> activeButtons = [];
    private readonly Dictionary<SceneObject, (SceneObject Parent, int Place)> activeButtonOriginalParentMap = [];
    private ObjectPickerRoomButton? activeRoomButton;
    private Routine? filling;

    private ObjectPickerRoomButton? SelectedKind => tabOverlay.GetSection(tabOverlay.SectionName)?.Object.AllBelow<ObjectPickerRoomButton>().Find(static kind => kind.isSelected);

    /// <summary>What the shape of a thing's cell is, by its kind.</summary>
    public static ObjectTypeCategory GetButtonType(ObjectType type) => type switch
    {
        ObjectType.Bed or ObjectType.Carpet or ObjectType.Cabinet or ObjectType.Utensil => ObjectTypeCategory.HorizonatalButton,
        ObjectType.Cupboard or ObjectType.Toilet or ObjectType.Dustbin or ObjectType.Fridge or ObjectType.Light or ObjectType.Shower or ObjectType.WashBasin or ObjectType.Mirror => ObjectTypeCategory.VerticalButton,
        ObjectType.Shelf or ObjectType.StaticBG or ObjectType.Food or ObjectType.Table or ObjectType.Sofa or ObjectType.Chair or ObjectType.Object
            or ObjectType.Frame or ObjectType.Plant or ObjectType.Stove or ObjectType.Toiletries => ObjectTypeCategory.SquareButton,
        _ => ObjectTypeCategory.None,
    };

    /// <summary>Shows a kind of things. The list that is there already stays where it was scrolled to.</summary>
    private void FetchObject(ObjectPickerRoom room, ObjectType type, SceneObject buttonParent, ObjectPickerRoomButton roomButton)
    {
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT);
        if (roomButton == activeRoomButton && activeButtons.Count > 0) return;
        DisableAllButtonsAndClear();
        Choose(roomButton);
        buttonParent.FindAbove<ScrollView>()?.NormalizedPosition = Vector2.UnitY;
        if (buttonParent.Get<Grid>() is { } grid) FindSetup(room, type)?.Apply(grid);
        if (room == ObjectPickerRoom.Background) ShowLooks(type, buttonParent);
        else filling = StartRoutine(Fill(room, type, buttonParent));
    }

    /// <summary>Where there are two in a row, cells have the shape of what is in them: high for lamps, low for beds.</summary>
    private ColumnSetup? FindSetup(ObjectPickerRoom room, ObjectType type)
    {
        var columns = ColumnsFor(room, type);
        var hasShape = columns == 2 && room is not (ObjectPickerRoom.DIY or ObjectPickerRoom.Background) && GetButtonType(type) != ObjectTypeCategory.None;
        var shape = hasShape ? GetButtonType(type) : ObjectTypeCategory.SquareButton;
        return columnSetups.Find(setup => setup.columns == columns && setup.shape == shape);
    }

    /// <summary>Small things stand three in a row, and paints four.</summary>
    private static int ColumnsFor(ObjectPickerRoom room, ObjectType type) => type switch
    {
        ObjectType.Object or ObjectType.Food => room == ObjectPickerRoom.DIY ? 2 : 3,
        ObjectType.Hooks or ObjectType.Utensil or ObjectType.Toiletries => 3,
        ObjectType.WallColor or ObjectType.FloorColor => 4,
        _ => 2,
    };

    /// <summary>From now on its page opens with it.</summary>
    private void Choose(ObjectPickerRoomButton roomButton)
    {
        activeRoomButton.Alive()?.SetSelected(false);
        foreach (var other in roomButton.Object.Parent!.AllBelow<ObjectPickerRoomButton>()) other.isSelected = other == roomButton;
        activeRoomButton = roomButton;
        roomButton.SetSelected(true);
    }

    private void ClickActiveRoomButton()
    {
        if (tabOverlay.IsOverlayActive) SelectedKind?.OnClick();
    }

    /// <summary>There is something new.</summary>
    private void RefillActiveRoom()
    {
        DisableAllButtonsAndClear();
        ClickActiveRoomButton();
    }

    /// <summary>Cells show up as they come.</summary>
    private IEnumerator<Wait> Fill(ObjectPickerRoom room, ObjectType type, SceneObject buttonParent)
    {
        var section = buttonParent.FindAbove<ObjectPickerSection>();
        List<DIYSpawnButton> cells = [.. FindOwn(room, type).Reverse()]; // what was made last comes first
        foreach (var cell in cells) Borrow(cell.Object, buttonParent);
        var (shown, start) = (0, Time.Real);
        foreach (var data in FindPremade(room, type))
        {
            if (objectPicker.GetButton(data, buttonParent) is { } cell)
            {
                cells.Add(cell);
                activeButtons.Add(cell.Object);
            }
            if (Time.Real - start < WorkInAFrame) continue;
            ShowNewOnes();
            yield return Wait.Frame;
            start = Time.Real;
        }
        ShowNewOnes();

        // All at once: where each is in the list is only worked out after the last.
        void ShowNewOnes()
        {
            for (; shown < cells.Count; shown++) section?.AddButtonToDIYObjectsList(cells[shown]);
        }
    }

    private void Borrow(SceneObject button, SceneObject buttonParent)
    {
        activeButtonOriginalParentMap[button] = (button.Parent!, button.SiblingIndex);
        button.SetParent(buttonParent, keepPlace: false);
        activeButtons.Add(button);
    }

    private void DisableAllButtonsAndClear()
    {
        StopRoutine(filling);
        activeRoomButton.Alive()?.FindAbove<ObjectPickerSection>()?.ClearDIYObjectsList();
        // The last one first: so each finds the place that it left.
        for (var i = activeButtons.Count - 1; i >= 0; i--)
            if (!activeButtons[i].IsGone) PutAway(activeButtons[i]);
        activeButtons.Clear();
        activeButtonOriginalParentMap.Clear();
        KeepLooks();
    }

    private void PutAway(SceneObject button)
    {
        if (activeButtonOriginalParentMap.TryGetValue(button, out var home) && !home.Parent.IsGone)
        {
            button.SetParent(home.Parent, keepPlace: false);
            button.SiblingIndex = home.Place;
            return;
        }
        if (button.Get<DIYSpawnButton>() is { } cell) objectPicker.RemoveButton(cell);
        button.Active = false;
        button.Destroy();
    }

    /// <summary>How cells stand that are so many in a row.</summary>
    public sealed class ColumnSetup
    {
        [Setup] public Vector2 cell { get; private set; }
        [Setup] public Vector2 spacing { get; private set; }
        [Setup] public Edges padding { get; private set; }
        [Setup] public int columns { get; private set; }
        [Setup] public ObjectTypeCategory shape { get; private set; } = ObjectTypeCategory.SquareButton;

        internal void Apply(Grid grid) => (grid.Cell, grid.Spacing, grid.Padding, grid.Columns) = (cell, spacing, padding, columns);
    }
}
