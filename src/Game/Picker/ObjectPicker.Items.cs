using System.Numerics;
using Engine.Drawing;
using Engine.Objects;
using Engine.Physics;
using Game.App.Navigation;
using Game.App.Storing;
using Game.App.Touch;
using Game.Characters;
using Game.Diy.Imaging;
using Game.Picker.Editing;
using Game.WorldModel;
using Game.WorldModel.DiyObjects;
using static Game.Guided.TutorialManager;

namespace Game.Picker;

// The catalogue of items: finding their cells, and spawning the chosen item in the open place.
public sealed partial class ObjectPicker
{
    private const string BirthdayScene = "DIY_Birthday_Scene";
    private const string PicnicScene = "DIY_Picnic_Scene";

    [Setup] private DIYSpawnButton? spawnButtonPrefab;
    [Setup] private DIYSpawnButton? ownButtonPrefab;

    private ItemCells itemCells = null!;

    /// <summary>Raised when an item from the gallery has got its cell.</summary>
    public static event Action? OnOnlineGalleryObjectDownloadedEvent;

    /// <summary>Raised when an item was spawned that a tutorial may be waiting for.</summary>
    public static event Action<SceneObject>? onObjectSpawnedEvent;

    /// <summary>Raised when bunting was spawned, which a tutorial is waiting for.</summary>
    public static event Action? onBuntingSpawnedEvent;

    /// <summary>Raised when furniture was chosen, which has to be placed. Arguments: the piece, and whether it is new.</summary>
    public event Action<SceneObject, bool>? onStaticDiyObjectSelectedEvent;

    /// <summary>Whether the next new item comes from the gallery.</summary>
    public static bool isDownlodedObject { get; set; }

    /// <summary>The item that was spawned last; null after it was destroyed.</summary>
    public SceneObject? LastSpawnedItem { get => field.Alive(); private set; }

    /// <summary>Whether there are any own items.</summary>
    public bool HasOwnItems => itemCells.Own.Any();

    /// <summary>Returns the cell of a ready-made item, or null if the item can't be created.</summary>
    /// <param name="parent">The list that a new cell is added to.</param>
    public DIYSpawnButton? GetButton(PreMadeDiyObjectsList.ObjectToTypeData objectData, SceneObject parent) =>
        itemCells.Find(objectData.objectName).Alive() ?? itemCells.AddPremadeObject(objectData, parent);

    /// <summary>Returns the cells of all own items of a category, the oldest first. They are listed only in the room "DIY".</summary>
    public IReadOnlyList<DIYSpawnButton> GetButtons(ObjectPickerRoom room, ObjectType objectType) =>
        room == ObjectPickerRoom.DIY ? itemCells.GetOwn(objectType) : [];

    /// <summary>Returns the cell of an own item by its full name, or null if it has none yet.</summary>
    public DIYSpawnButton? GetOwnButton(string objectName) => itemCells.Find(objectName) is { IsPremade: false } button ? button : null;

    /// <summary>Returns the cell of an own item by its name without the device id, as the gallery knows it.</summary>
    public DIYSpawnButton? FindOwnButton(string uploadedName) => itemCells.Own.FirstOrDefault(cell => cell.uploadedName == uploadedName);

    /// <summary>Forgets a cell that is about to be destroyed.</summary>
    public void RemoveButton(DIYSpawnButton button) => itemCells.Remove(button);

    /// <summary>Forgets the cell of a deleted own item.</summary>
    /// <param name="type">The category in which the item is listed.</param>
    public void RemoveButtonCompletely(ObjectType type, DIYSpawnButton button)
    {
        if (type != ObjectType.None) itemCells.RemoveOwn(type, button);
    }

    /// <param name="dragOnSpawn">Whether the item appears under the finger. Otherwise it falls from the middle of the view.</param>
    public void SpawnObject(DiyObjectType diyObjectType, string objectName, bool dragOnSpawn)
    {
        if (DiyCreatorList.Create(diyObjectType, objectName) is not { } item) return;
        LastSpawnedItem = item;
        NotifyTutorials(item);
        var hasToBePlaced = item.Get<DIYStaticObject>() is not null;
        var position = FindSpawnPosition(dragOnSpawn, hasToBePlaced);
        item.Position = position;
        item.Active = true;
        if (!dragOnSpawn) FreePlaceFinder.PlaceInView(item, position);
        if (hasToBePlaced) StartPlacing(item);
        else if (item.Get<Draggable>() is { } draggable) DropIntoPlace(draggable, dragOnSpawn);
        if (PlaceName.Current.Scene == StorageKeys.SERIALIZED_COZY_HOME_SCENE_NAME) HomeDesignerItemTracker.UpdateCozyHomeItemsCount();
    }

    /// <summary>Lets the player place a piece of furniture.</summary>
    public void StartPlacing(SceneObject piece)
    {
        Hide();
        if (IsIn(BirthdayScene) && piece.Name.Contains("Bunting", StringComparison.Ordinal) && !HasFinished(Tutorials.Bunting))
            onBuntingSpawnedEvent.Raise();
        onStaticDiyObjectSelectedEvent.Raise(piece, true);
    }

    /// <summary>Called when an own item has got its cell.</summary>
    internal static void OnOwnItemAdded()
    {
        if (!isDownlodedObject) return;
        isDownlodedObject = false;
        OnOnlineGalleryObjectDownloadedEvent.Raise();
    }

    private void SubscribeToItems()
    {
        ObjectCreator.OnObjectCreatedEvent += itemCells.AddCreatedObject;
        InputHandler.OnPointerUpEvent += BringIntoView;
    }

    private void UnsubscribeFromItems()
    {
        ObjectCreator.OnObjectCreatedEvent -= itemCells.AddCreatedObject;
        InputHandler.OnPointerUpEvent -= BringIntoView;
    }

    /// <param name="hasToBePlaced">Whether the item has to be placed, for which the catalogue closes.</param>
    private static Vector3 FindSpawnPosition(bool isUnderFinger, bool hasToBePlaced)
    {
        if (isUnderFinger && InputHandler.Instance is { } input) return new Vector3(input.CurrentTouchPosition, 0);
        var spread = new Vector2(GameRandom.Shared.NextSingle() * 2 - 1, GameRandom.Shared.NextSingle() * 2 - 1);
        var middle = hasToBePlaced && Camera.Main is { } camera ? camera.Object.Position.Flat() : FreePlaceFinder.MiddleBesideCatalogue;
        return new Vector3(middle + spread, 0);
    }

    private static void DropIntoPlace(Draggable item, bool isUnderFinger)
    {
        item.Spawned();
        item.Stabilize(unmute: false);
        InputHandler.Instance?.EnableInputs = true;
        if (isUnderFinger) DraggableSwapper.Swap(item);
        else item.Fall();
    }

    /// <summary>Moves an item that was released over the catalogue to the visible part of the place, so that it isn't lost.</summary>
    private void BringIntoView(Hit hit)
    {
        if (!IsOpen || Scenes.First<DragCoordinator>()?.Held is not { CanBeDragged: true } item) return;
        if (InputHandler.Instance is not { } input || !FreePlaceFinder.IsBehindCatalogue(input.CurrentTouchPosition)) return;
        item.DetachAndDisable();
        FreePlaceFinder.PanelsAtTheRight.Add(this);
        FreePlaceFinder.PlaceInView(item.Object, item.Object.Position);
        FreePlaceFinder.PanelsAtTheRight.Remove(this);
        item.Fall();
    }

    private static void NotifyTutorials(SceneObject item)
    {
        if (item.Name.Contains("Chocolate Cake", StringComparison.Ordinal) && !HasFinished(Tutorials.NewCake) && !IsIn(BirthdayScene))
            onObjectSpawnedEvent.Raise(item);
        if (IsIn(PicnicScene) && !(HasFinished(Tutorials.Apple) && HasFinished(Tutorials.Ball))) onObjectSpawnedEvent.Raise(item);
    }

    private static bool IsIn(string scene) => PlaceName.Current.Scene.Contains(scene, StringComparison.Ordinal);

    private static bool HasFinished(Tutorials tutorial) => TutorialSerializer.HasFinishedTutorial(tutorial);
}
