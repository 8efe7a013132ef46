using Engine;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Screens;
using Game.Diy.Imaging;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

// The cells of own items. They exist as long as the catalogue, and return to their section while other lists are shown.
public sealed partial class ObjectPicker
{
    private const double MaxSecondsPerFrame = 0.01;

    [Setup] private DIYSpawnButton? ownButtonPrefab;
    [Setup] private EnterNamePanel? enterNamePanel;

    private readonly Queue<ObjectToAddData> objectsToAdd = [];
    private readonly Dictionary<ObjectType, List<DIYSpawnButton>> ownButtonsMap = [];
    private readonly HashSet<(DiyObjectType Type, string Name)> createdObjectsMap = [];
    private Routine? addObjectsCoroutine;

    /// <summary>Raised when an item from the gallery has got its cell.</summary>
    public static event Action? OnOnlineGalleryObjectDownloadedEvent;

    /// <summary>Whether the next new item comes from the gallery.</summary>
    public static bool isDownlodedObject { get; set; }

    /// <summary>Whether there are any own items.</summary>
    public bool HasOwnItems => ownButtonsMap.Values.Any(static cells => cells.Count > 0);

    /// <summary>Returns the cells of all own items of a category, the oldest first. They are listed only in the room "DIY".</summary>
    public IReadOnlyList<DIYSpawnButton> GetButtons(ObjectPickerRoom room, ObjectType objectType) =>
        room == ObjectPickerRoom.DIY ? ownButtonsMap.GetValueOrDefault(objectType) ?? [] : [];

    /// <summary>Returns the cell of an own item by its full name, or null if it has none yet.</summary>
    public DIYSpawnButton? GetOwnButton(string objectName) =>
        objectNameToButtonsMap.GetValueOrDefault(objectName) is { IsPremade: false } button ? button : null;

    /// <summary>Returns the cell of an own item by its name without the device id, as the gallery knows it.</summary>
    public DIYSpawnButton? FindOwnButton(string uploadedName) =>
        ownButtonsMap.Values.SelectMany(static cells => cells).FirstOrDefault(cell => cell.uploadedName == uploadedName);

    /// <summary>Returns a cell to its section, after it was shown in a list.</summary>
    public void ReturnToSection(DIYSpawnButton button) =>
        tabOverlay.AddItemToSection(sectionDataMap[GetParentType(button.DiyObjectType)!.Value], button.Object);

    /// <summary>Forgets the cell of a deleted own item.</summary>
    /// <param name="type">The category in which the item is listed.</param>
    public void RemoveButtonCompletely(ObjectType type, DIYSpawnButton button)
    {
        if (type == ObjectType.None) return;
        RemoveButton(button);
        createdObjectsMap.Remove((button.DiyObjectType, button.Name));
        ownButtonsMap.GetValueOrDefault(type)?.RemoveAll(cell => cell.Name == button.Name);
        Log.Info($"Deleted {button.Name}");
    }

    /// <summary>Changes the display name of an item or character.</summary>
    public void UpdateDisplayNameForButton(DiyObjectType objectType, string objectName, string displayName)
    {
        if (IsCharacter(objectType)) characterIdToButtonsMap.GetValueOrDefault(objectName)?.DisplayName = displayName;
        else objectNameToButtonsMap.GetValueOrDefault(objectName)?.DisplayName = displayName;
    }

    private void SubscribeToOwnItems()
    {
        DIYObject.onDiyObjectDeletedStaticEvent += OnDiyObjectDeleted;
        if (!IsForCharacters) ObjectCreator.OnObjectCreatedEvent += AddCreatedObject;
    }

    private void UnsubscribeFromOwnItems()
    {
        DIYObject.onDiyObjectDeletedStaticEvent -= OnDiyObjectDeleted;
        ObjectCreator.OnObjectCreatedEvent -= AddCreatedObject;
    }

    /// <summary>Adds a cell for an own item. Each place reports all own items when it opens, and then every new one.</summary>
    private void AddCreatedObject(DiyObjectType diyObjectType, Picture displayImage, string objectName, string displayName)
    {
        // Characters have a catalogue of their own.
        if (GetParentType(diyObjectType) is null || createdObjectsMap.Contains((diyObjectType, objectName))) return;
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
            if (Time.Real - start < MaxSecondsPerFrame) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
    }

    private void AddOwnButton(ObjectToAddData data)
    {
        if (ownButtonPrefab is null || GetParentType(data.diyObjectType) is not { } parentType || !sectionDataMap.ContainsKey(parentType))
            return;
        // Furniture is listed only in own places. The next one reports the item again.
        if (parentType is DiyParentType.Furniture or DiyParentType.BackgroundObjects && !PlaceName.Current.IsOwn) return;
        if (!createdObjectsMap.Add((data.diyObjectType, data.objectName)) || FindCategory(data) is not { } category) return;
        var button = ownButtonPrefab.Object.Copy().Get<DIYSpawnButton>()!;
        button.Initialize(
            data.diyObjectType, data.displayTexture, data.objectName, data.displayName, category, SpawnObject, enterNamePanel);
        objectNameToButtonsMap[data.objectName] = button;
        ReturnToSection(button);
        if (!ownButtonsMap.TryGetValue(category, out var cells)) ownButtonsMap[category] = cells = [];
        cells.Add(button);
        if (!isDownlodedObject) return;
        isDownlodedObject = false;
        OnOnlineGalleryObjectDownloadedEvent.Raise();
    }

    /// <summary>Returns the category of an item, which only the item or its template knows, or null if it can't be created.</summary>
    private static ObjectType? FindCategory(ObjectToAddData data)
    {
        if (DiyCreatorList.FindTemplate(data.diyObjectType) is { } template) return GetCategory(template);
        if (DiyCreatorList.Create(data.diyObjectType, data.objectName) is not { } item) return null;
        var category = GetCategory(item);
        item.Active = false;
        item.Destroy();
        return category;
    }

    private static ObjectType GetCategory(SceneObject item) =>
        item.Get<ObjectCategory>() is { RoomType: not ObjectType.None } category ? category.RoomType : ObjectType.Object;

    /// <summary>Removes the cell of a deleted item or character.</summary>
    private void OnDiyObjectDeleted(DIYObject diyObject)
    {
        if (IsForCharacters)
        {
            if (characterIdToButtonsMap.GetValueOrDefault(diyObject.Name) is not { } character) return;
            RemoveCharactersFromLists(character);
            character.Object.Destroy();
        }
        else if (GetOwnButton(diyObject.Name) is { } button)
        {
            RemoveButtonCompletely(button.buttonObjectType, button);
            button.Object.Destroy();
        }
    }

    private static DiyParentType? GetParentType(DiyObjectType type) =>
        isObject(type) ? DiyParentType.Objects
        : isFurniture(type) ? DiyParentType.Furniture
        : isBackground(type) ? DiyParentType.BackgroundObjects
        : null;

    /// <summary>An item that waits for its cell.</summary>
    private sealed record ObjectToAddData(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName);
}
