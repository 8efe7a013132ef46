using Engine.Drawing;
using Engine.Objects;
using Game.WorldModel;
using Game.WorldModel.Formats;

namespace Game.Behaviours.Furniture;

/// <summary>The door of a fridge, an oven or a wardrobe. While it is closed, nothing behind it can be touched.</summary>
public sealed class Door : Component, ICover, IVisibilityRule
{
    [Setup] private State doorState = State.Close;
    [Setup] private SceneObject? openDoor;
    [Setup] private SceneObject? closeDoor;
    [Setup] private InteractionList onDoorOpen = new();
    [Setup] private InteractionList onDoorClose = new();
    [Setup] private bool allowRecipesOnOpenDoor = true;

    private List<Surface> surfaces = [];

    public enum State { Close, Open }

    public bool IsOpen => doorState == State.Open;

    bool ICover.IsClosed => !IsOpen;

    bool ICover.AllowsRecipes => allowRecipesOnOpenDoor;

    bool ICover.KeepsContents => true;

    protected override void OnCreated()
    {
        surfaces = Object.AllBelow<Surface>();
        ShowAs(State.Open);
    }

    /// <summary>Applies the state that was set by the scene or restored from a save file.</summary>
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
        Covers.Update(Object, except: Object);
        onDoorOpen.InvokeAll();
    }

    [Operation]
    public void Close()
    {
        doorState = State.Close;
        ShowAs(State.Close);
        Covers.Update(Object, except: Object);
        onDoorClose.InvokeAll();
    }

    /// <summary>Takes over from the container whether food behind the open door may be combined into a dish.</summary>
    public void RegisterContainer(Container container) => allowRecipesOnOpenDoor = container.AllowRecipes;

    public void SetSortingLayerAndOrder(string openLayer, string closeLayer, int order)
    {
        SetPicture(openDoor, openLayer, order);
        SetPicture(closeDoor, closeLayer, order);
    }

    public DoorData Serialize(Func<Base, BaseData> getBaseData, bool isSerializedScene)
    {
        var data = new DoorData { isOpen = IsOpen };
        Object.FindBelow<Container>(inactiveToo: true)?.Serialize(data, getBaseData, isSerializedScene);
        return data;
    }

    /// <summary>Restores the state and the contents from a save file. Call <see cref="Initialize"/> afterwards to show them.</summary>
    public IEnumerator<Wait> Deserialize(DoorData data, Action<BaseData, Action<SceneObject?>> getObject)
    {
        doorState = data.isOpen ? State.Open : State.Close;
        if (Object.FindBelow<Container>(inactiveToo: true) is { } container)
            yield return StartRoutine(container.Deserialize(data, getObject));
    }

    void IVisibilityRule.ApplyVisibility() => ShowAs(doorState);

    private void ShowAs(State state)
    {
        closeDoor.Alive()?.Active = state == State.Close;
        openDoor.Alive()?.Active = state == State.Open;
        foreach (var surface in surfaces)
            if (!surface.IsDestroyed) surface.Collider.Enabled = state == State.Open;
    }

    private static void SetPicture(SceneObject? door, string layer, int order)
    {
        if (door?.Get<Sprite>() is { } sprite)
        {
            sprite.Layer = layer;
            sprite.Order = order;
        }
    }
}
