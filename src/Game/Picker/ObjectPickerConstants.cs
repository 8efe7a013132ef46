namespace Game.Picker;

/// <summary>Figures and signs that all cells of the catalogue share.</summary>
public static class ObjectPickerConstants
{
    /// <summary>How many pixels a finger may stray elsewhere before a press becomes a drag.</summary>
    public const int PIXEL_DRAG_THRESHOLD_DEFAULT = 5;

    /// <summary>The same on a cell: small fingers tremble.</summary>
    public const int PIXEL_DRAG_THRESHOLD_OBJ_PICKER = 25;

    /// <summary>In a name, it parts what the maker typed from who the maker is.</summary>
    public const string DOWNLOADED_OBJECT_DELIMITTER = "#";
}
