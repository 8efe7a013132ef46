/*
 * Supplies the base list with the maker's own items, fetched on enabling; photo, rotation and
 * enlarged view all use the same index into them.
 */
using Engine.Drawing;
using Engine.Objects;
using Game.Diy.Imaging;
using Game.WorldModel.DiyObjects;

namespace Game.Picker.Editing;

/// <summary>Lists the items that were made with an <see cref="ObjectCreator"/>.</summary>
public sealed class ItemCreationList : CreationList
{
    [Setup] private ObjectCreator maker = null!;

    private IReadOnlyList<(string Name, Picture Display)> items = [];

    protected override int Count => items.Count;

    protected override void OnEnabled()
    {
        // Precedes the base call, so that whatever it reads through Count or GetPhoto comes from
        // the new list.
        items = maker.OwnItems;
        base.OnEnabled();
    }

    protected override Picture GetPhoto(int index) => items[index].Display;

    /// <summary>
    /// Without saved data for the item, the photo stays unrotated.
    /// </summary>
    protected override float GetRotation(int index) =>
        DIYEditorList.GetSavedObjectData(maker.DiyObjectType, items[index].Name, out var rotation, out _) ? rotation : 0;

    protected override void ShowLarge(int index)
    {
        var name = items[index].Name;
        // The cell is looked up first, so a missing one leaves no created instance behind.
        if (ObjectPicker.ObjectInstance?.GetOwnButton(name) is not { } cell
            || DiyCreatorList.Create(maker.DiyObjectType, name) is not { } item)
            return;
        objectOverlay.Initialize(item, cell);
        item.Destroy();
    }

    protected override void OpenCamera() => maker.OnCameraEnabled();
}
