using Engine.Drawing;
using Engine.Objects;
using Game.Kitchen;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Behaviours;

/// <summary>
/// The door of a fridge, an oven, a wardrobe. Closed, it shows its closed picture and nothing behind it can be touched; open, all works again.
/// </summary>
public sealed class Door : Component
{
    [Setup] private State doorState = State.Close;
    [Setup] private SceneObject? openDoor;
    [Setup] private SceneObject? closeDoor;
    [Setup] private CallList onDoorOpen = [];
    [Setup] private CallList onDoorClose = [];
    [Setup] private bool allowRecipesOnOpenDoor = true;

    private List<Surface> surfaces = [];

    public enum State { Close, Open }

    public bool IsOpen => doorState == State.Open;

    protected override void OnCreated()
    {
        surfaces = Object.AllBelow<Surface>();
        ShowAs(State.Open);
    }

    /// <summary>Shows the state that the scene or a save has given it.</summary>
    [Operation]
    public void Initialize()
    {
        if (IsOpen) Open();
        else Close();
    }

    [Operation]
    public void Open()
    {
        doorState = State.Open;
        ShowAs(State.Open);
        UpdateWhatIsBehind(Object);
        onDoorOpen.Invoke();
    }

    [Operation]
    public void Close()
    {
        doorState = State.Close;
        ShowAs(State.Close);
        UpdateWhatIsBehind(Object);
        onDoorClose.Invoke();
    }

    /// <summary>Whether a closed door keeps hands off this place: one of its own, or any that it is behind.</summary>
    public static bool IsClosedOver(SceneObject? place)
    {
        for (; place is not null; place = place.Parent)
            if (place.Get<Door>() is { IsOpen: false }) return true;
        return false;
    }

    /// <summary>Switches everything on a thing and below it on or off, as the doors around it stand. A closed box in an open wardrobe stays closed.</summary>
    public void UpdateWhatIsBehind(SceneObject thing)
    {
        foreach (var draggable in Behind<Draggable>(thing)) Switch(draggable, !IsClosedOver(draggable.Object.Parent));
        foreach (var generator in Behind<Generator>(thing)) generator.Enabled = !IsClosedOver(generator.Object.Parent);
        foreach (var point in thing.AllBelow<SnapPoint>()) Switch(point, !IsClosedOver(point.Object));
        foreach (var container in Behind<Container>(thing)) Switch(container, !IsClosedOver(container.Object));
        foreach (var ingredient in thing.AllBelow<Ingredient>()) Switch(ingredient, !IsClosedOver(ingredient.Object));
        foreach (var point in Behind<HoverPoint>(thing)) point.SetHoverInteractionIsActive(!IsClosedOver(point.Object));
    }

    /// <summary>The container behind it decides whether an open door lets food become dishes.</summary>
    public void RegisterContainer(Container container) => allowRecipesOnOpenDoor = container.AllowRecipes;

    public void SetSortingLayerAndOrder(string openLayer, string closeLayer, int order)
    {
        SetPicture(openDoor, openLayer, order);
        SetPicture(closeDoor, closeLayer, order);
    }

    public DoorData Serialize(Func<Base, BaseData> getBaseData, bool isSerializedScene)
    {
        var data = new DoorData { isOpen = IsOpen };
        if (Object.FindBelow<NewRandomItemContainer>(inactiveToo: true) is { } filling)
        {
            if (Scenes.Active.Name.StartsWith("Serialized_", StringComparison.Ordinal)) data.randomItemContainerData = filling.Serialize(getBaseData, isSerializedScene);
        }
        else data.containerData = Object.FindBelow<Container>(inactiveToo: true)?.Serialize(getBaseData);
        return data;
    }

    /// <summary>Takes its state and its contents back from a save; <see cref="Initialize"/> shows them.</summary>
    public IEnumerator<Wait> Deserialize(DoorData data, Action<BaseData, Action<SceneObject?>> getObject)
    {
        doorState = data.isOpen ? State.Open : State.Close;
        if (Object.FindBelow<NewRandomItemContainer>(inactiveToo: true) is { } filling)
            yield return StartRoutine(filling.Deserialize(data.randomItemContainerData, getObject));
        else if (Object.FindBelow<Container>(inactiveToo: true) is { } container)
            yield return StartRoutine(container.Deserialize(data.containerData, getObject));
    }

    private void ShowAs(State state)
    {
        if (closeDoor.Alive() is { } closed) closed.Active = state == State.Close;
        if (openDoor.Alive() is { } open) open.Active = state == State.Open;
        foreach (var surface in surfaces)
            if (!surface.IsGone) surface.Collider.Enabled = state == State.Open;
    }

    private IEnumerable<T> Behind<T>(SceneObject thing) where T : Component => thing.AllBelow<T>().Where(found => found.Object != Object);

    private static void Switch(Draggable draggable, bool on)
    {
        // What is still in the air comes down first: its landing asks for the door again.
        if (draggable.IsFalling) return;
        if (on) draggable.Stabilize(false);
        else draggable.DisableCollider();
        if (draggable.Get<Tappable>() is not { } tappable) return;
        if (on) tappable.Enable();
        else tappable.Disable();
    }

    private static void Switch(SnapPoint point, bool on)
    {
        if (on) point.EnableSnapping();
        else point.DisableSnapping();
    }

    private static void Switch(Container container, bool on)
    {
        if (on) container.EnableSurfaces();
        else container.DisableSurfaces();
    }

    private void Switch(Ingredient ingredient, bool on)
    {
        if (!on) ingredient.DisableCombineAbility();
        else if (allowRecipesOnOpenDoor) ingredient.EnableCombineAbility();
    }

    private static void SetPicture(SceneObject? door, string layer, int order)
    {
        if (door?.Get<Sprite>() is { } sprite) (sprite.Layer, sprite.Order) = (layer, order);
    }
}
