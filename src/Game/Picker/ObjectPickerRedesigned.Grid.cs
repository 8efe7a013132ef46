using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Game.App.Screens;
using Game.App.Touch;
using static Game.Picker.DIYSpawnButton;

namespace Game.Picker;

// Filling the list.
public sealed partial class ObjectPickerRedesigned
{
    private const double WorkInAFrame = 0.01; // seconds

    [Setup] private List<ColumnSetup> columnSetups = [];

    private readonly List<DIYSpawnButton> activeButtons = [];
    private ObjectPickerRoomButton? activeRoomButton;
    private Routine? filling;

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
        if (buttonParent.FindAbove<ScrollView>() is { } view) view.NormalizedPosition = Vector2.UnitY;
        if (buttonParent.Get<Grid>() is { } grid) columnSetups.Find(setup => setup.columns == ColumnsFor(room, type))?.Apply(grid);
        filling = StartRoutine(Fill(room, type, buttonParent));
    }

    /// <summary>Small things stand three in a row.</summary>
    private static int ColumnsFor(ObjectPickerRoom room, ObjectType type) => type switch
    {
        ObjectType.Object => room == ObjectPickerRoom.DIY ? 2 : 3,
        ObjectType.Food => room == ObjectPickerRoom.DIY ? 2 : 3,
        ObjectType.Hooks or ObjectType.Utensil or ObjectType.Toiletries => 3,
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

    /// <summary>Cells show up as they come.</summary>
    private IEnumerator<Wait> Fill(ObjectPickerRoom room, ObjectType type, SceneObject buttonParent)
    {
        var culler = buttonParent.FindAbove<ScrollViewCuller>();
        culler?.Clear();
        activeButtons.AddRange(FindOwn(room, type).Reverse()); // what was made last comes first
        foreach (var button in activeButtons) button.Object.SetParent(buttonParent, keepPlace: false);
        var (shown, start) = (0, Time.Real);
        foreach (var data in FindPremade(room, type))
        {
            if (objectPicker.GetButton(data, buttonParent) is { } button) activeButtons.Add(button);
            if (Time.Real - start < WorkInAFrame) continue;
            ShowNewOnes();
            yield return Wait.Frame;
            start = Time.Real;
        }
        ShowNewOnes();

        // All at once: where each is in the list is only worked out after the last.
        void ShowNewOnes()
        {
            for (; shown < activeButtons.Count; shown++) culler?.Add(activeButtons[shown]);
        }
    }

    private void DisableAllButtonsAndClear()
    {
        StopRoutine(filling);
        foreach (var button in activeButtons)
        {
            if (button.IsGone) continue;
            if (!button.IsPremade)
            {
                objectPicker.PutBack(button);
                continue;
            }
            objectPicker.RemoveButton(button);
            button.Object.Active = false;
            button.Object.Destroy();
        }
        activeButtons.Clear();
    }

    /// <summary>How cells stand that are so many in a row.</summary>
    public sealed class ColumnSetup
    {
        [Setup] public Vector2 cell { get; private set; }
        [Setup] public Vector2 spacing { get; private set; }
        [Setup] public Edges padding { get; private set; }
        [Setup] public int columns { get; private set; }

        internal void Apply(Grid grid) => (grid.Cell, grid.Spacing, grid.Padding, grid.Columns) = (cell, spacing, padding, columns);
    }
}
