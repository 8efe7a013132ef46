using Engine.Objects;
using Game.App.Navigation;
using Game.Characters;
using Game.UserScenes;
using Game.WorldModel;

namespace Game.Picker;

// Walls and floors. Their samples and colours belong to the place, and are only moved here while they are shown.
public sealed partial class ObjectPickerRedesigned
{
    [Setup] private SkinsDB? wallsDb;
    [Setup] private SkinsDB? floorsDb;

    private BGPicker? bgPicker; // null unless its samples are in the list
    private ObjectPickerColorSection? colorSection;

    private static string GetSectionName(ObjectType type) =>
        type is ObjectType.Wall or ObjectType.WallColor ? BGPicker.WALL_SECTION : BGPicker.FLOOR_SECTION;

    private void ShowLooks(ObjectType type, SceneObject buttonParent)
    {
        bgPicker = Scenes.First<BGPicker>();
        if (bgPicker is null) return;
        bgPicker.StartChoosing(GetSectionName(type));
        foreach (var look in FindLooks(type).ToArray()) MoveToList(look, buttonParent);
        if (type is ObjectType.WallColor or ObjectType.FloorColor)
            FindColorSection()?.EnableSlider(bgPicker.colorSelectMap[GetSectionName(type)]);
    }

    /// <summary>Makes the previewed looks the chosen ones.</summary>
    private void ChoosePreviewedLooks()
    {
        if (bgPicker is null) return;
        colorSection?.DisableSlider();
        bgPicker.Alive()?.Close();
        bgPicker = null;
    }

    private IEnumerable<SceneObject> FindLooks(ObjectType type)
    {
        // Packs for gardens have no walls.
        if (Scenes.First<BGPicker>() is not { } picker || !(currentPack == DIY_PACK_NAME || new PlaceName(currentPack).IsOwn)) return [];
        if (type is ObjectType.WallColor or ObjectType.FloorColor)
            return picker.colorSelectMap[GetSectionName(type)].buttons.Select(static button => button.Object);
        var skins = type == ObjectType.Wall ? wallsDb : floorsDb;
        return picker.sectionToButtonsMap[GetSectionName(type)].Where(sample => !sample.isPaintColor && IsOffered(sample.skin, skins))
            .Select(static sample => sample.Object);
    }

    /// <summary>Whether a look is on offer. Those that came with a pack are offered with that pack only.</summary>
    private bool IsOffered(Skin skin, SkinsDB? skins) =>
        skins?.DownloadedSkins.Contains(skin) != true || skins.SceneContainsSkin(currentPack, skin);

    private ObjectPickerColorSection? FindColorSection() =>
        colorSection ??= tabOverlay.SectionParent.FindBelow<ObjectPickerColorSection>(inactiveToo: true);
}
