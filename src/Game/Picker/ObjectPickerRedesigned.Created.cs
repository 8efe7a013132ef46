using Engine.Interface;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

// Shows players where to find an item that they have just made, or downloaded from the gallery.
public sealed partial class ObjectPickerRedesigned
{
    private const float CellTimeout = 2; // seconds, for the cell of the new item
    private const float SlideInDuration = 0.4f; // seconds; an earlier animation couldn't be seen

    private Routine? waitTillObjPickerOpenCoroutine;

    private static ObjectPickerDelegate? ItemPickerButton => Scenes.All<ObjectPickerDelegate>().Find(static button => button.IsForItems);

    /// <summary>Opens the catalogue where the new item is listed, and then drops the item into the place.</summary>
    private void OpenPickerOnObjectCreated(SceneObject createdObject)
    {
        if (createdObject.Get<DIYObject>() is not { } item || ItemPickerButton is not { } opener) return;
        if (item is DIYStaticObject)
        {
            // Only the player knows where furniture belongs.
            createdObject.Active = true;
            objectPicker.StartPlacing(createdObject);
            return;
        }
        createdObject.Active = false;
        opener.OpenObjectPicker();
        ShowWhenOpen(createdObject, item.Name);
    }

    /// <summary>Shows an own item in the catalogue as soon as the gallery is closed, because the player wants to play with it.</summary>
    /// <param name="name">The item's name without the device id.</param>
    public void ShowOwnItem(string name)
    {
        if (ItemPickerButton is not null && objectPicker.FindOwnButton(name) is { } cell) ShowWhenOpen(null, cell.Name);
    }

    /// <summary>Shows the item that was downloaded last in the catalogue, as soon as the gallery is closed.</summary>
    private void EnableSectionOnObjectDownloaded(SceneObject createdObject)
    {
        if (ItemPickerButton is not null) ShowWhenOpen(null, createdObject.Get<DIYObject>()!.Name);
    }

    /// <param name="createdObject">The new item, which is then dropped into the place; null if none is to be dropped.</param>
    private void ShowWhenOpen(SceneObject? createdObject, string objectName)
    {
        StopRoutine(waitTillObjPickerOpenCoroutine);
        waitTillObjPickerOpenCoroutine = StartRoutine(WaitTillObjectPickerOpen(createdObject, objectName));
    }

    private IEnumerator<Wait> WaitTillObjectPickerOpen(SceneObject? createdObject, string objectName)
    {
        try
        {
            yield return Wait.Until(() => objectPickerOpened);
            var end = Time.Real + CellTimeout;
            yield return Wait.Until(() => Time.Real > end || objectPicker.GetOwnButton(objectName) is not null);
            if (objectPicker.GetOwnButton(objectName) is not { } cell) yield break;
            ShowDiyPack();
            EnableSectionFor(cell);
            yield return Wait.Frame; // the list has to be laid out first
            cell.FindAbove<ScrollView>()?.Reveal(cell.Object);
            if (createdObject is null) yield return Wait.Seconds(SlideInDuration);
            cell.PlaySpawnAnimationOnCreated();
        }
        finally { DropIntoPlace(createdObject); }
    }

    /// <summary>Drops a new item into the place, even if the catalogue was closed meanwhile: a hidden item wouldn't be saved.</summary>
    private static void DropIntoPlace(SceneObject? createdObject)
    {
        if (createdObject is not { IsDestroyed: false }) return;
        createdObject.Active = true;
        createdObject.Get<Draggable>()?.Spawned(true);
    }

    private void EnableSectionFor(DIYSpawnButton cell) =>
        tabOverlay.SectionParent.FindBelow<DIYObjectCreatedHandler>()?.EnableCreatedObjectSection(cell.buttonObjectType);

    private void ShowDiyPack()
    {
        DisableAllButtonsAndClear();
        packMenu.SetCurrentScene(DIY_PACK_NAME);
        objectPicker.ForcedShowSection(diySectionName);
    }
}
