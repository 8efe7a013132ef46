using Engine.Objects;
using Game.WorldModel.Made;

namespace Game.Picker;

// Whoever has just made something finds it here.
public sealed partial class ObjectPickerRedesigned
{
    private const float LongestWait = 2; // for the cell of what was made

    private Routine? waitTillObjPickerOpenCoroutine;

    /// <summary>It leaves the place, and can be taken out of the catalogue, which opens where it is.</summary>
    private void OpenPickerOnObjectCreated(SceneObject createdObject)
    {
        createdObject.Active = false;
        if (createdObject.Get<DIYObject>() is not { } thing || Scenes.All<ObjectPickerDelegate>().Find(static button => button.IsForThings) is not { } opener) return;
        opener.OpenObjectPicker();
        StopRoutine(waitTillObjPickerOpenCoroutine);
        waitTillObjPickerOpenCoroutine = StartRoutine(WaitTillObjectPickerOpen(thing.Name));
    }

    private IEnumerator<Wait> WaitTillObjectPickerOpen(string objectName)
    {
        var end = Time.Real + LongestWait;
        yield return Wait.Until(() => Time.Real > end || objectPicker.GetOwnButton(objectName) is not null);
        if (objectPicker.GetOwnButton(objectName) is not { } cell) yield break;
        DisableAllButtonsAndClear();
        packMenu.SetCurrentScene(DIY_PACK_NAME);
        tabOverlay.SectionParent.FindBelow<DIYObjectCreatedHandler>()?.EnableCreatedObjectSection(cell.buttonObjectType);
        cell.PlaySpawnAnimationOnCreated();
    }
}
