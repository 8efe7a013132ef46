namespace Game.Picker;

/// <summary>Constants that all cells of the catalogues share.</summary>
public static class ObjectPickerConstants
{
    /// <summary>How many pixels a finger may move before a press becomes a drag.</summary>
    public const int PIXEL_DRAG_THRESHOLD_DEFAULT = 5;

    /// <summary>How many pixels a finger may move on a cell. Small children don't keep their fingers still.</summary>
    public const int PIXEL_DRAG_THRESHOLD_OBJ_PICKER = 25;

    /// <summary>Separates the name of an own item or character from the id of the device on which it was made.</summary>
    public const string DOWNLOADED_OBJECT_DELIMITTER = "#";
}
