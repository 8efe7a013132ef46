using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Game.App;
using Game.App.Audio;
using Game.App.Screens;
using Game.App.Touch;
using Game.Characters;
using Game.WorldModel.Made;

namespace Game.Picker;

/// <summary>
/// A thing in the catalogue. Pulled to the side it comes out under the finger, tapped it falls into the middle of the view; up and down the finger moves the list,
/// unless that carries it out of the catalogue.
/// </summary>
public sealed partial class DIYSpawnButton : Component, IScrollViewCulled, IPointerDown, IPointerUp
{
    [Setup] private SceneObject child = null!; // all that is seen of it
    [Setup] private SceneObject image = null!; // where the thing is shown

    private Action<DiyObjectType, string, bool>? onSpawnCallback;
    private SceneObject? template; // of a ready-made thing, until its likeness is needed
    private Vector2 tapStartPosition;
    private bool isPointerDown;
    private bool isListMoving; // with the finger that is down
    private bool isVisible = true;

    /// <summary>A thing was taken out, by a tap or a pull.</summary>
    public static event Action? OnTutorialTriggeredEvent;

    /// <summary>A finger went down on a cell.</summary>
    public static event Action<DIYSpawnButton>? OnTapStartEvent;

    /// <summary>The shape of a cell.</summary>
    public enum ObjectTypeCategory { None = -1, HorizonatalButton, VerticalButton, SquareButton }

    /// <summary>Its whole name.</summary>
    public new string Name { get; private set; } = "";

    public DiyObjectType DiyObjectType { get; private set; }

    /// <summary>It came with the game, and looks like itself. Things that players made show their picture.</summary>
    public bool IsPremade { get; private set; }

    /// <summary>So far a finger goes, in pixels, before it pulls the thing out. Along the list it may tremble further.</summary>
    private static float Pull => PointerEvents.DragThreshold / 3f;

    /// <param name="onSpawnCallback">Puts it into the place: its kind, its name, and whether under the finger.</param>
    public void Initialize(DiyObjectType type, string name, SceneObject template, Action<DiyObjectType, string, bool> onSpawnCallback)
    {
        (DiyObjectType, Name, IsPremade, this.template, this.onSpawnCallback) = (type, name, true, template, onSpawnCallback);
        Object.Name = $"Cell{name}"; // whoever looks for the thing by name shall find the thing
    }

    /// <summary>Whether it can be taken out and changed. Otherwise it is pale.</summary>
    public void ToggleButtons(bool makeButtonInteractable)
    {
        Get<Button>()!.Interactable = makeButtonInteractable;
        editButton?.Interactable = makeButtonInteractable;
    }

    /// <summary>Puts it into the place.</summary>
    /// <param name="dragOnSpawn">Under the finger. Otherwise it falls from the middle of the view.</param>
    public void OnButtonPressed(bool dragOnSpawn)
    {
        EndPress();
        Get<SFXPlayer>()?.PlaySFXClip01();
        FindAbove<ScrollView>()?.LetGo();
        onSpawnCallback?.Invoke(DiyObjectType, Name, dragOnSpawn);
        OnTutorialTriggeredEvent.Raise();
    }

    void IPointerDown.OnPointerDown(Press press)
    {
        OnTapStartEvent.Raise(this);
        if (Get<Button>() is not { IsUsable: true }) return;
        if (press.Target?.FindAbove<Button>()?.Object != Object) return; // one of the small buttons on it
        (isPointerDown, isListMoving, tapStartPosition) = (true, false, press.Position);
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
        var way = Vector2.Abs(input.CurrentTouchScreenPosition - tapStartPosition);
        if (way.X >= Pull && (way.X > way.Y || !Arrival.IsBehindCatalogue(input.CurrentTouchPosition))) OnButtonPressed(dragOnSpawn: true);
        else if (way.Y >= PointerEvents.DragThreshold) isListMoving = FindAbove<ScrollView>() is { HasMore: true };
    }

    protected override void OnDisabled() => EndPress(); // no release comes here any more

    protected override void OnDestroyed() => TextureMemoryManager.ReleaseAllAsync(Object, true);

    bool IScrollViewCulled.isNull() => IsGone;

    Vector2 IScrollViewCulled.GetPosition() => Object.Position.Flat();

    void IScrollViewCulled.Show(ScrollViewCuller culler)
    {
        SwitchChild(true);
        if (template is null) return;
        Likeness.Make(template, image, Frame.Of(image).Size);
        template = null;
    }

    void IScrollViewCulled.Hide() => SwitchChild(false);

    private void SwitchChild(bool isOn)
    {
        if (isVisible != isOn) isVisible = child.Active = isOn;
    }

    private void EndPress()
    {
        isPointerDown = false;
        EventSystemDragger.SetPixelDragThreshold(ObjectPickerConstants.PIXEL_DRAG_THRESHOLD_DEFAULT);
    }
}
