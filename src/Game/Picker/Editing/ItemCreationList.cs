using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

/// <summary>Lists the items that were made with an <see cref="ObjectCreator"/>.</summary>
public sealed class ItemCreationList : CreationList
{
    [Setup] private ObjectCreator maker = null!;

    private IReadOnlyList<(string Name, Picture Display)> things = [];

    protected override int Count => things.Count;

    protected override void OnEnabled()
    {
        things = maker.OwnItems;
        base.OnEnabled();
    }

    protected override Picture PhotoOf(int index) => things[index].Display;

    protected override void ShowLarge(int index)
    {
        var name = things[index].Name;
        if (ObjectPicker.ObjectInstance?.GetOwnButton(name) is not { } cell
            || DiyCreatorList.Create(maker.DiyObjectType, name) is not { } thing) return;
        objectOverlay.Initialize(thing, cell);
        thing.Destroy();
    }

    protected override void OpenCamera() => maker.OnCameraEnabled();
}
