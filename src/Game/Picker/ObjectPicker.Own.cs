using Engine;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Diy.Imaging;
using Game.WorldModel;
using Game.WorldModel.Made;
using static Game.WorldModel.Made.DiyObjectTypeHelper;

namespace Game.Picker;

// The cells of what players made. They live as long as the catalogue, and rest on their page's shelf while other lists are shown.
public sealed partial class ObjectPicker
{
    private const double WorkInAFrame = 0.01; // seconds

    [Setup] private DIYSpawnButton? ownButtonPrefab;
    [Setup] private EnterNamePanel? enterNamePanel;

    private readonly Queue<ObjectToAddData> objectsToAdd = [];
    private readonly Dictionary<ObjectType, List<DIYSpawnButton>> ownButtonsMap = [];
    private readonly HashSet<(DiyObjectType Type, string Name)> createdObjectsMap = [];
    private Routine? addObjectsCoroutine;

    /// <summary>Something that was fetched from the gallery has its cell.</summary>
    public static event Action? OnOnlineGalleryObjectDownloadedEvent;

    /// <summary>The next thing that turns up comes from the gallery.</summary>
    public static bool isDownlodedObject { get; set; }

    /// <summary>The player made something, at any time.</summary>
    public bool HasOwnThings => ownButtonsMap.Values.Any(static cells => cells.Count > 0);

    /// <summary>The cells of all own things of a kind, in the order in which they were made.</summary>
    public IReadOnlyList<DIYSpawnButton> GetButtons(ObjectPickerRoom room, ObjectType objectType) =>
        room == ObjectPickerRoom.DIY ? ownButtonsMap.GetValueOrDefault(objectType) ?? [] : [];

    /// <summary>The cell of an own thing, once it is made.</summary>
    public DIYSpawnButton? GetOwnButton(string objectName) => objectNameToButtonsMap.GetValueOrDefault(objectName) is { IsPremade: false } button ? button : null;

    /// <summary>The same by its name without its maker, as the gallery knows it.</summary>
    public DIYSpawnButton? FindOwnButton(string uploadedName) =>
        ownButtonsMap.Values.SelectMany(static cells => cells).FirstOrDefault(cell => cell.uploadedName == uploadedName);

    /// <summary>A borrowed cell goes back to its page.</summary>
    public void PutBack(DIYSpawnButton button) => tabOverlay.AddItemToSection(sectionDataMap[ParentTypeOf(button.DiyObjectType)!.Value], button.Object);

    /// <summary>Forgets an own thing's cell for good.</summary>
    /// <param name="type">The kind under which it is listed.</param>
    public void RemoveButtonCompletely(ObjectType type, DIYSpawnButton button)
    {
        if (type == ObjectType.None) return;
        RemoveButton(button);
        createdObjectsMap.Remove((button.DiyObjectType, button.Name));
        ownButtonsMap.GetValueOrDefault(type)?.RemoveAll(cell => cell.Name == button.Name);
        Log.Info($"Deleted {button.Name}");
    }

    /// <summary>The player calls a thing or person something else.</summary>
    public void UpdateDisplayNameForButton(DiyObjectType objectType, string objectName, string displayName)
    {
        if (IsCharacter(objectType)) characterIdToButtonsMap.GetValueOrDefault(objectName)?.DisplayName = displayName;
        else objectNameToButtonsMap.GetValueOrDefault(objectName)?.DisplayName = displayName;
    }

    private void WatchWorkshop()
    {
        DIYObject.onDiyObjectDeletedStaticEvent += OnDiyObjectDeleted;
        if (!IsForPeople) ObjectCreator.OnObjectCreatedEvent += AddCreatedObject;
    }

    private void StopWatchingWorkshop()
    {
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDiyObjectDeleted;
        ObjectCreator.OnObjectCreatedEvent -= AddCreatedObject;
    }

    /// <summary>Every place announces all that was ever made, and then whatever is new.</summary>
    private void AddCreatedObject(DiyObjectType diyObjectType, Picture displayImage, string objectName, string displayName)
    {
        // People have a page of their own.
        if (ParentTypeOf(diyObjectType) is null || createdObjectsMap.Contains((diyObjectType, objectName))) return;
        TextureMemoryManager.Add(displayImage, Object);
        objectsToAdd.Enqueue(new ObjectToAddData(diyObjectType, displayImage, objectName, displayName));
        if (addObjectsCoroutine is not { IsDone: false }) addObjectsCoroutine = StartRoutine(ActuallyAddObjects());
    }

    private IEnumerator<Wait> ActuallyAddObjects()
    {
        var start = Time.Real;
        while (objectsToAdd.TryDequeue(out var next))
        {
            AddOwnButton(next);
            TextureMemoryManager.Remove(next.displayTexture, Object);
            if (Time.Real - start < WorkInAFrame) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
    }

    private void AddOwnButton(ObjectToAddData data)
    {
        if (ownButtonPrefab is null || ParentTypeOf(data.diyObjectType) is not { } parentType || !sectionDataMap.ContainsKey(parentType)) return;
        if (parentType is DiyParentType.Furniture or DiyParentType.BackgroundObjects && !PlaceName.Here.IsOwn) return; // the next place of the player's own announces it again
        if (!createdObjectsMap.Add((data.diyObjectType, data.objectName)) || FindKind(data) is not { } kind) return;
        var button = ownButtonPrefab.Object.Copy().Get<DIYSpawnButton>()!;
        button.Initialize(data.diyObjectType, data.displayTexture, data.objectName, data.displayName, kind, SpawnObject, enterNamePanel);
        objectNameToButtonsMap[data.objectName] = button;
        PutBack(button);
        if (!ownButtonsMap.TryGetValue(kind, out var cells)) ownButtonsMap[kind] = cells = [];
        cells.Add(button);
        if (!isDownlodedObject) return;
        isDownlodedObject = false;
        OnOnlineGalleryObjectDownloadedEvent.Raise();
    }

    /// <summary>Only the thing itself, or its template, knows where it belongs. Nothing, if nobody can make it.</summary>
    private static ObjectType? FindKind(ObjectToAddData data)
    {
        if (DiyCreatorList.FindTemplate(data.diyObjectType) is { } template) return KindOf(template);
        if (DiyCreatorList.Create(data.diyObjectType, data.objectName) is not { } probe) return null;
        var kind = KindOf(probe);
        probe.Active = false;
        probe.Destroy();
        return kind;
    }

    private static ObjectType KindOf(SceneObject thing) => thing.Get<ObjectCategory>() is { RoomType: not ObjectType.None } category ? category.RoomType : ObjectType.Object;

    /// <summary>A cell whose thing or person is gone would lie.</summary>
    private void OnDiyObjectDeleted(DIYObject diyObject)
    {
        if (IsForPeople)
        {
            if (characterIdToButtonsMap.GetValueOrDefault(diyObject.Name) is not { } person) return;
            RemoveCharactersFromLists(person);
            person.Object.Destroy();
        }
        else if (GetOwnButton(diyObject.Name) is { } button)
        {
            RemoveButtonCompletely(button.buttonObjectType, button);
            button.Object.Destroy();
        }
    }

    private static DiyParentType? ParentTypeOf(DiyObjectType type) =>
        isObject(type) ? DiyParentType.Objects : isFurniture(type) ? DiyParentType.Furniture : isBackground(type) ? DiyParentType.BackgroundObjects : null;

    /// <summary>A thing that waits for its cell.</summary>
    private sealed record ObjectToAddData(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName);
}
