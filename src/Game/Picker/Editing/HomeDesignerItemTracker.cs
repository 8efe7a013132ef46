using Engine.Storage;
using Game.App.Storing;

namespace Game.Picker.Editing;

/// <summary>Counts the items that players put into the empty house.</summary>
public static class HomeDesignerItemTracker
{
    public static void UpdateCozyHomeItemsCount() =>
        Settings.SetInt(StorageKeys.ITEMS_IN_COZY_HOME, Settings.GetInt(StorageKeys.ITEMS_IN_COZY_HOME) + 1);
}
