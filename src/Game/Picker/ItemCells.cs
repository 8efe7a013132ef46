using Engine;
using Engine.Drawing;
using Engine.Objects;
using Game.App;
using Game.App.Navigation;
using Game.App.Screens;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using static Game.WorldModel.DiyObjects.DiyObjectTypeHelper;

namespace Game.Picker;

/// <summary>
/// The cells of items. Those of ready-made items are created for the list that is shown, and destroyed with it.
/// Those of own items exist as long as the catalogue, and return to their section while other lists are shown.
/// </summary>
internal sealed class ItemCells(
    ObjectPicker catalogue, DIYSpawnButton? premadeCellPrefab, DIYSpawnButton? ownCellPrefab, EnterNamePanel? enterNamePanel)
{
    private const double MaxSecondsPerFrame = 0.01;

    private readonly Dictionary<string, DIYSpawnButton> objectNameToButtonsMap = [];
    private readonly Dictionary<ObjectType, List<DIYSpawnButton>> ownButtonsMap = [];
    private readonly HashSet<(DiyObjectType Type, string Name)> createdObjectsMap = [];
    private readonly Queue<ObjectToAddData> objectsToAdd = [];
    private Routine? addObjectsCoroutine;

    /// <summary>The cells of all own items.</summary>
    public IEnumerable<DIYSpawnButton> Own => ownButtonsMap.Values.SelectMany(static cells => cells);

    /// <summary>Returns the cells of all own items of a category, the oldest first.</summary>
    public IReadOnlyList<DIYSpawnButton> GetOwn(ObjectType category) => ownButtonsMap.GetValueOrDefault(category) ?? [];

    /// <summary>Returns the cell of an item by its full name, or null if it has none.</summary>
    public DIYSpawnButton? Find(string objectName) => objectNameToButtonsMap.GetValueOrDefault(objectName);

    /// <summary>Creates the cell of a ready-made item. Returns null if the item can't be created.</summary>
    public DIYSpawnButton? AddPremadeObject(PreMadeDiyObjectsList.ObjectToTypeData objectData, SceneObject parent)
    {
        if (premadeCellPrefab is null || DIYObjectLibrary.Instance?.GetPremadeObject(objectData.objectName) is not { } template)
            return null;
        var button = premadeCellPrefab.Object.Copy(parent).Get<DIYSpawnButton>()!;
        button.Initialize(objectData.diyObjectType, objectData.objectName, template, catalogue.SpawnObject);
        return objectNameToButtonsMap[objectData.objectName] = button;
    }

    /// <summary>Adds a cell for an own item. Each place reports all own items when it opens, and then every new one.</summary>
    public void AddCreatedObject(DiyObjectType diyObjectType, Picture displayImage, string objectName, string displayName)
    {
        // Characters have a catalogue of their own.
        if (GetParentType(diyObjectType) is null || createdObjectsMap.Contains((diyObjectType, objectName))) return;
        TextureMemoryManager.Add(displayImage, catalogue.Object);
        objectsToAdd.Enqueue(new ObjectToAddData(diyObjectType, displayImage, objectName, displayName));
        if (addObjectsCoroutine is not { IsDone: false }) addObjectsCoroutine = catalogue.StartRoutine(ActuallyAddObjects());
    }

    /// <summary>Forgets a cell that is about to be destroyed.</summary>
    public void Remove(DIYSpawnButton button) => objectNameToButtonsMap.Remove(button.Name);

    /// <summary>Forgets the cell of a deleted own item.</summary>
    public void RemoveOwn(ObjectType category, DIYSpawnButton button)
    {
        Remove(button);
        createdObjectsMap.Remove((button.DiyObjectType, button.Name));
        ownButtonsMap.GetValueOrDefault(category)?.RemoveAll(cell => cell.Name == button.Name);
        Log.Info($"Deleted {button.Name}");
    }

    private IEnumerator<Wait> ActuallyAddObjects()
    {
        var start = Time.Real;
        while (objectsToAdd.TryDequeue(out var next))
        {
            AddOwnButton(next);
            TextureMemoryManager.Remove(next.displayTexture, catalogue.Object);
            if (Time.Real - start < MaxSecondsPerFrame) continue;
            yield return Wait.Frame;
            start = Time.Real;
        }
    }

    private void AddOwnButton(ObjectToAddData data)
    {
        if (ownCellPrefab is null || GetParentType(data.diyObjectType) is not { } parentType || catalogue.GetSection(parentType) is null)
            return;
        // Furniture is listed only in own places. The next own place reports the item again.
        if (parentType is DiyParentType.Furniture or DiyParentType.BackgroundObjects && !PlaceName.Current.IsOwn) return;
        if (!createdObjectsMap.Add((data.diyObjectType, data.objectName)) || FindCategory(data) is not { } category) return;
        var button = ownCellPrefab.Object.Copy().Get<DIYSpawnButton>()!;
        button.Initialize(
            data.diyObjectType, data.displayTexture, data.objectName, data.displayName, category, catalogue.SpawnObject, enterNamePanel);
        objectNameToButtonsMap[data.objectName] = button;
        catalogue.AddToSection(parentType, button.Object);
        if (!ownButtonsMap.TryGetValue(category, out var cells)) ownButtonsMap[category] = cells = [];
        cells.Add(button);
        ObjectPicker.OnOwnItemAdded();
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

    private static DiyParentType? GetParentType(DiyObjectType type) =>
        isObject(type) ? DiyParentType.Objects
        : isFurniture(type) ? DiyParentType.Furniture
        : isBackground(type) ? DiyParentType.BackgroundObjects
        : null;

    /// <summary>An item that waits for its cell.</summary>
    private sealed record ObjectToAddData(DiyObjectType diyObjectType, Picture displayTexture, string objectName, string displayName);
}
