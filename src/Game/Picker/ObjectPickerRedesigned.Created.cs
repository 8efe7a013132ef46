using Engine.Interface;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Made;

namespace Game.Picker;

// Whoever has just made something, or fetched it from the gallery, finds it here.
public sealed partial class ObjectPickerRedesigned
{
    private const float LongestWait = 2; // for the cell of what was made
    private const float TimeToSlideIn = 0.4f; // nobody sees a hop before that

    private Routine? waitTillObjPickerOpenCoroutine;

    private static ObjectPickerDelegate? Opener => Scenes.All<ObjectPickerDelegate>().Find(static button => button.IsForThings);

    /// <summary>The catalogue opens where it is listed, and then it falls into the place.</summary>
    private void OpenPickerOnObjectCreated(SceneObject createdObject)
    {
        if (createdObject.Get<DIYObject>() is not { } thing || Opener is not { } opener) return;
        if (thing is DIYStaticObject)
        {
            // Where furniture belongs only the player knows.
            createdObject.Active = true;
            objectPicker.HandToEditor(createdObject);
            return;
        }
        createdObject.Active = false;
        opener.OpenObjectPicker();
        ShowWhenOpen(createdObject, thing.Name);
    }

    /// <summary>The player wants to play with something that is here already, as soon as the gallery is closed.</summary>
    /// <param name="name">Without its maker.</param>
    public void ShowOwn(string name)
    {
        if (Opener is not null && objectPicker.FindOwnButton(name) is { } cell) ShowWhenOpen(null, cell.Name);
    }

    /// <summary>The player finds what came from the gallery last where it is listed, as soon as that is closed.</summary>
    private void EnableSectionOnObjectDownloaded(SceneObject createdObject)
    {
        if (Opener is not null) ShowWhenOpen(null, createdObject.Get<DIYObject>()!.Name);
    }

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
            var end = Time.Real + LongestWait;
            yield return Wait.Until(() => Time.Real > end || objectPicker.GetOwnButton(objectName) is not null);
            if (objectPicker.GetOwnButton(objectName) is not { } cell) yield break;
            ShowDiyPack();
            EnableSectionFor(cell);
            yield return Wait.Frame; // now it has its place in the list
            cell.FindAbove<ScrollView>()?.Reveal(cell.Object);
            if (createdObject is null) yield return Wait.Seconds(TimeToSlideIn);
            cell.PlaySpawnAnimationOnCreated();
        }
        finally { LetFall(createdObject); }
    }

    /// <summary>Also when the catalogue was closed again at once: a hidden toy would be missing in the next save.</summary>
    private static void LetFall(SceneObject? createdObject)
    {
        if (createdObject is not { IsGone: false }) return;
        createdObject.Active = true;
        createdObject.Get<Draggable>()?.Spawned(true);
    }

    private void EnableSectionFor(DIYSpawnButton cell) => tabOverlay.SectionParent.FindBelow<DIYObjectCreatedHandler>()?.EnableCreatedObjectSection(cell.buttonObjectType);

    private void ShowDiyPack()
    {
        DisableAllButtonsAndClear();
        packMenu.SetCurrentScene(DIY_PACK_NAME);
        objectPicker.ForcedShowSection(diySectionName);
    }
}
