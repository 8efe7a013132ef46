using Engine.Animation;
using Engine.Objects;
using Game.App.Screens;
using Game.WorldModel;
using Game.WorldModel.Made;
using Trellum.UI;

namespace Game.Picker;

/// <summary>
/// The panel in which things are chosen: rooms as tabs, kinds of things beside them, and a list of cells. What it offers depends on the place that is open,
/// and on the pack that was chosen.
/// </summary>
public sealed partial class ObjectPickerRedesigned : Component
{
    /// <summary>Stands for the player's own things, together with all that came with the game.</summary>
    public const string DIY_PACK_NAME = "DiyPack";

    [Setup] private SceneToPremadeObjectsList sceneToPremadeObjectsList = null!;
    [Setup] private TabOverlay tabOverlay = null!;
    [Setup] private Animator? objectPickerAnimator;

    private string currentPack = DIY_PACK_NAME;

    /// <summary>It has slid in.</summary>
    public bool objectPickerOpened { get; private set; }

    /// <summary>Whose things are offered: a place, or <see cref="DIY_PACK_NAME"/>.</summary>
    public string CurrentPack
    {
        get => currentPack;
        private set
        {
            if (value == currentPack) return;
            currentPack = value;
            DisableAllButtonsAndClear();
        }
    }

    private IEnumerable<PreMadeDiyObjectsList> Lists =>
        currentPack == DIY_PACK_NAME ? sceneToPremadeObjectsList.GetBasePremadeObjects() : sceneToPremadeObjectsList.GetPremadeObjects(currentPack);

    protected override void OnCreated()
    {
        ObjectPickerRoomButton.OnClickEvent += FetchObject;
        GameLogic.onLoadedEvent += BeginInPlace;
    }

    protected override void OnDestroyed()
    {
        ObjectPickerRoomButton.OnClickEvent -= FetchObject;
        GameLogic.onLoadedEvent -= BeginInPlace;
    }

    /// <summary>It was opened: shows the tabs and kinds that have anything to offer here.</summary>
    public void OnShow()
    {
        UpdateSections();
        SlideIn();
    }

    [Operation]
    public void SlideIn()
    {
        if (objectPickerOpened) return;
        objectPickerOpened = true;
        objectPickerAnimator?.ResetTrigger("SlideOut");
        objectPickerAnimator?.SetTrigger("SlideIn");
    }

    [Operation]
    public void SlideOut()
    {
        if (!objectPickerOpened) return;
        objectPickerOpened = false;
        objectPickerAnimator?.ResetTrigger("SlideIn");
        objectPickerAnimator?.SetTrigger("SlideOut");
    }

    private void BeginInPlace()
    {
        DisableAllButtonsAndClear();
        currentPack = PlaceName.Here.IsOwnHouse || !PlaceName.Here.IsOwn ? PlaceName.Here.Scene : DIY_PACK_NAME;
    }

    /// <summary>A kind without any thing isn't shown, nor a room without any kind.</summary>
    private void UpdateSections()
    {
        foreach (var section in tabOverlay.Sections)
        {
            var kinds = section.Object.AllBelow<ObjectPickerRoomButton>(inactiveToo: true);
            foreach (var kind in kinds) kind.Object.Active = HasAny(kind.Room, kind.GetObjectType());
            var shown = kinds.FindAll(static kind => kind.Object.Active);
            if (shown.Count > 0 && !shown.Exists(static kind => kind.isSelected)) shown[0].isSelected = true;
            if (shown.Count > 0) tabOverlay.ShowSectionButton(section.Object.Name);
            else tabOverlay.HideSectionButton(section.Object.Name);
        }
    }

    private bool HasAny(ObjectPickerRoom room, ObjectType type) => Lists.Any(list => list.GetObjects(room, type).Count > 0);
}
