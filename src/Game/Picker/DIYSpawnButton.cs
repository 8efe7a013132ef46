using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Audio;
using Game.App.Screens;
using Game.App.Touch;
using Game.Characters;
using Game.WorldModel.DiyObjects;

namespace Game.Picker;

/// <summary>
/// A cell of the catalogue with an item. A tap drops the item into the middle of the view; a drag sideways or out of the catalogue
/// puts it under the finger, and any other drag scrolls the list.
/// </summary>
public sealed partial class DIYSpawnButton : Component, IScrollViewCulled, IPointerDown, IPointerUp
{
    [Setup] private SceneObject child = null!; // everything visible, switched off while the cell is out of view
    [Setup] private SceneObject image = null!; // the parent of the item's preview

    private Action<DiyObjectType, string, bool>? onSpawnCallback;
    private SceneObject? template; // of a ready-made item; null once its preview is made
    private Vector2 tapStartPosition;
    private bool isPointerDown;
    private bool isListMoving; // whether the present touch scrolls the list
    private bool isVisible = true;

    /// <summary>Raised when an item is taken out of the catalogue, by a tap or a drag.</summary>
    public static event Action? OnTutorialTriggeredEvent;

    /// <summary>Raised when a cell is touched.</summary>
    public static event Action<DIYSpawnButton>? OnTapStartEvent;

    /// <summary>The shape of a cell.</summary>
    public enum ObjectTypeCategory { None = -1, HorizonatalButton, VerticalButton, SquareButton }

    /// <summary>The item's full name.</summary>
    public new string Name { get; private set; } = "";

    public DiyObjectType DiyObjectType { get; private set; }

    /// <summary>Whether the item came with the game. Such items show a preview, own ones their picture.</summary>
    public bool IsPremade { get; private set; }

    /// <summary>How far a finger has to move to drag the item out, in pixels. It has to move further to scroll the list.</summary>
    private static float DragOutThreshold => PointerEvents.DragThreshold / 3f;

    /// <param name="onSpawnCallback">Spawns the item. Arguments: its type, its full name, and whether it appears under the finger.</param>
    public void Initialize(DiyObjectType type, string name, SceneObject template, Action<DiyObjectType, string, bool> onSpawnCallback)
    {
        DiyObjectType = type;
        Name = name;
        IsPremade = true;
        this.template = template;
        this.onSpawnCallback = onSpawnCallback;
        Object.Name = $"Cell{name}"; // the prefix keeps the cell from being found instead of the item
    }

    /// <summary>Sets whether the item can be spawned and edited. If not, the cell is greyed out.</summary>
    public void ToggleButtons(bool makeButtonInteractable)
    {
        Get<Button>()!.Interactable = makeButtonInteractable;
        editButton?.Interactable = makeButtonInteractable;
    }

    /// <summary>Spawns the item.</summary>
    /// <param name="dragOnSpawn">Whether it appears under the finger. Otherwise it falls from the middle of the view.</param>
    public void OnButtonPressed(bool dragOnSpawn)
    {
        EndPress();
        Get<SFXPlayer>()?.PlaySFXClip01();
        FindAbove<ScrollView>()?.Release();
        onSpawnCallback?.Invoke(DiyObjectType, Name, dragOnSpawn);
        OnTutorialTriggeredEvent.Raise();
    }

    void IPointerDown.OnPointerDown(Press press)
    {
        OnTapStartEvent.Raise(this);
        if (Get<Button>() is not { IsUsable: true }) return;
        if (press.Target?.FindAbove<Button>()?.Object != Object) return; // one of the small buttons on the cell was pressed
        isPointerDown = true;
        isListMoving = false;
        tapStartPosition = press.Position;
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_OBJ_PICKER);
    }

    void IPointerUp.OnPointerUp(Press press)
    {
        var isTap = isPointerDown && !isListMoving && !press.WasCancelled;
        EndPress();
        if (isTap) OnButtonPressed(dragOnSpawn: false);
    }

    protected override void OnFrame()
    {
        if (!isPointerDown || InputHandler.Instance is not { } input) return;
        var distance = Vector2.Abs(input.CurrentTouchScreenPosition - tapStartPosition);
        if (distance.X >= DragOutThreshold && (distance.X > distance.Y || !FreePlaceFinder.IsBehindCatalogue(input.CurrentTouchPosition)))
            OnButtonPressed(dragOnSpawn: true);
        else if (distance.Y >= PointerEvents.DragThreshold) isListMoving = FindAbove<ScrollView>() is { CanScroll: true };
    }

    protected override void OnDisabled() => EndPress(); // a disabled cell gets no event when the finger is lifted

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object, true);

    bool IScrollViewCulled.isNull() => IsDestroyed;

    Vector2 IScrollViewCulled.GetPosition() => Object.Position.Flat();

    void IScrollViewCulled.Show(ScrollViewCuller culler)
    {
        SetChildActive(true);
        if (template is null) return;
        ObjectPreview.Make(template, image, Frame.Of(image).Size);
        template = null;
    }

    void IScrollViewCulled.Hide() => SetChildActive(false);

    private void SetChildActive(bool isOn)
    {
        if (isVisible == isOn) return;
        isVisible = isOn;
        child.Active = isOn;
    }

    private void EndPress()
    {
        isPointerDown = false;
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT);
    }
}
