/*
 * Keeps one button selected and its page active. OnCreated maps button ids to pages, and buttons
 * join through Subscribe, where the one with the default id selects itself. The map therefore has
 * to be filled before that button subscribes.
 */
using Engine.Drawing;
using Engine.Objects;
using Game.GalleryClient;

namespace Game.Gallery;

/// <summary>A row of buttons, each of which shows its page.</summary>
public sealed class TabGroup : Component
{
    private const string DefaultTab = "Character";

    [Setup] private List<TabData> tabDataList = [];
    [Setup] private Color selectedColor = Color.White;
    [Setup] private Color idleColor = Color.White;

    private readonly List<GalleryTabButton> galleryTabButtons = [];
    private Dictionary<string, SceneObject> tabDataMap = [];
    private GalleryTabButton? selectedTabButton;
    private SceneObject? selectedTab;

    protected override void OnCreated()
    {
        UploadedObjectLibrary.Initialize();
        // Throws if two entries have the same buttonID.
        tabDataMap = tabDataList.ToDictionary(static data => data.buttonID, static data => data.actualTab);
    }

    public void Subscribe(GalleryTabButton button)
    {
        galleryTabButtons.Add(button);
        button.Paint(idleColor, isSelected: false);
        if (button.ButtonID == DefaultTab) OnTabSelected(button);
    }

    public void OnTabSelected(GalleryTabButton button)
    {
        // Selecting the current button again changes nothing, so its page isn't switched off and
        // on.
        if (button == selectedTabButton) return;
        // Paints all buttons idle first; after the selected one is painted, this would wipe out
        // its colour.
        ResetTabs();
        selectedTab?.Active = false;
        selectedTabButton = button;
        // Null for an id without a page: the button is still selected, but no page is shown.
        selectedTab = tabDataMap.GetValueOrDefault(button.ButtonID);
        button.Paint(selectedColor, isSelected: true);
        selectedTab?.Active = true;
    }

    public void ResetTabs()
    {
        foreach (var button in galleryTabButtons) button.Paint(idleColor, isSelected: false);
    }

    /// <summary>The page of a button.</summary>
    public sealed class TabData
    {
        [Setup] public string buttonID { get; private set; } = "";
        [Setup] public SceneObject actualTab { get; private set; } = null!;
    }
}
