using System.Numerics;
using Engine.Drawing;
using Engine.Input;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.App.Screens;

namespace Game.Diy.Editing;

/// <summary>
/// Edits objects by touch: a tap selects one, one finger moves it, two fingers scale and rotate it.
/// It reads the touches itself; the pressed mouse button counts as one finger, the mouse wheel as two.
/// </summary>
public sealed class TransformationPlugin : Component
{
    /// <summary>The minimum distance between two frames that counts as a movement of a finger, in world units.</summary>
    private const float MinMovement = 0.00001f;

    private static TransformationPlugin? instance;

    [Setup] private float tapTimeout = 0.25f;
    [Setup] private Color? highlight = Color.Parse("#FFC94D");

    private readonly Hit[] hits = new Hit[64]; // includes the items in the room behind the editor
    private Interactable? currentInteractable;
    private Vector2 previousFirstInputPosition;
    private Vector2 previousSecondInputPosition;
    private Vector2 previousInputPos;
    private Vector2 tapStartPos;
    private Vector3 originalScale;
    private double tapStartTime;
    private float originalPinchDistance;
    private int previousInputCount;
    private bool canDeselect = true;
    private bool shouldDeselect = true;
    private bool hasMoved; // whether a single finger has moved the object since the last release
    private bool wasObjectTransformed;

    public static TransformationPlugin? Instance => instance.Alive();

    public event Action<SceneObject>? OnObjectSelectedEvent;

    public event Action? OnObjectDeselectedEvent;

    /// <summary>
    /// Raised with true when no finger touches the screen any more after a change of the object.
    /// After a pinch whose fingers are lifted one after the other, it is raised only if the last finger has moved the object.
    /// </summary>
    public event Action<bool>? OnObjectTransformedEvent;

    public static bool IsTapDown => Pointer.Touches is [{ Phase: TouchPhase.Began }];

    public static bool IsTapUp => Pointer.Touches is [{ Phase: TouchPhase.Ended }];

    /// <summary>The position of the first finger in the world.</summary>
    public static Vector2 InputPosition => GetInputPosition(0);

    public static int InputCount => Pointer.Touches.Count;

    /// <summary>Whether the last press hit the interface, wherever the pointer is now.</summary>
    public static bool IsPointerOverUI => Selection.IsAnythingSelected;

    protected override void OnCreated()
    {
        if (Instance is null) instance = this;
        else Destroy();
    }

    protected override void OnFrame()
    {
        var previousInteractable = currentInteractable;
        HandleTap();
        if (currentInteractable.Alive() is not { } selected) return;
        var count = InputCount;
        if (count == 2 && IsCovered(selected)) count = 0;
        if (count == 1 && selected.ShouldTranslate) Drag(selected.Object);
        else if (count == 2 && previousInputCount >= 2 && !IsNewGesture) IdentifyGesture();
        else if (count == 2) BeginPinch(selected.Object);
        else if (count == 0) Release(selected, previousInteractable);
        previousInputCount = count;
    }

    /// <summary>Returns the position of the first or second finger in the world, or zero if there is no such finger.</summary>
    public static Vector2 GetInputPosition(int index) =>
        index is 0 or 1 && index < InputCount && Camera.Main is { } camera
            ? camera.ScreenToWorld(Pointer.Touches[index].Position)
            : default;

    /// <summary>Selects the frontmost object at a position in the world, or deselects the current one if nothing is there.</summary>
    public void SelectObject(Vector2 clickPosition)
    {
        var count = Space.FindAt(new Vector3(clickPosition, Camera.Main?.Object.Position.Z ?? 0), hits);
        Interactable? frontmost = null;
        for (var i = 0; i < count; i++)
        {
            if (hits[i].Collider!.Get<Interactable>() is { } found && (frontmost is null || GetOrder(found) > GetOrder(frontmost)))
                frontmost = found;
        }
        SelectInteractable(frontmost);

        // Parts of a body are drawn in the order of their groups, which colliders don't know.
        static int GetOrder(Interactable found) => found.FindAbove<SortingGroup>()?.Order ?? 0;
    }

    public void SelectGameObject(SceneObject target) => SelectInteractable(target.Get<Interactable>());

    public void SelectInteractable(Interactable? interactable)
    {
        if (interactable is null)
        {
            Deselect();
            return;
        }
        var isAnother = interactable != currentInteractable;
        if (isAnother)
        {
            currentInteractable.Alive()?.Deselect();
            previousInputCount = 0; // fingers that already touch the screen begin a new gesture
        }
        currentInteractable = interactable;
        interactable.Select(highlight);
        if (isAnother) OnObjectSelectedEvent.Raise(interactable.Object);
        // The tap that selected the object must not deselect it again.
        canDeselect = false;
        if (shouldDeselect) StartRoutine(AllowDeselecting());
    }

    public void Deselect()
    {
        if (!canDeselect || currentInteractable.Alive() is not { } selected) return;
        selected.Deselect();
        currentInteractable = null;
        OnObjectDeselectedEvent.Raise();
    }

    /// <summary>Deselects the object, even if a tap elsewhere wouldn't.</summary>
    public void ForceDeselect()
    {
        canDeselect = true;
        Deselect();
        canDeselect = shouldDeselect;
    }

    /// <summary>Sets whether a tap elsewhere deselects the object. Editors of a single object turn this off.</summary>
    public void SetShouldDeselect(bool on) => shouldDeselect = canDeselect = on;

    /// <param name="factor">Relative to the scale that the object had when the gesture began.</param>
    public void ScaleObject(float factor)
    {
        if (currentInteractable.Alive() is { ShouldScale: true } selected) selected.Object.LocalScale = originalScale * factor;
    }

    public void RotateObject(float degrees)
    {
        if (currentInteractable.Alive() is { ShouldRotate: true } selected) selected.Object.LocalAngle += degrees;
    }

    /// <summary>Returns the direction from one point to another, in degrees anticlockwise from the right: 0 to 360, without 360.</summary>
    public static float Angle(Vector2 from, Vector2 to)
    {
        var direction = to - from;
        var degrees = direction == default ? 0 : float.RadiansToDegrees(MathF.Atan2(direction.Y, direction.X));
        return degrees < 0 ? degrees + 360 : degrees;
    }

    /// <summary>Whether a new gesture begins. Two fingers may touch the screen in the frame after two others were lifted.</summary>
    private static bool IsNewGesture => Pointer.Touches[0].Phase == TouchPhase.Began;

    /// <summary>Whether the object is hidden, or another dialog is in front of its editor.</summary>
    private static bool IsCovered(Interactable selected) =>
        !selected.IsActiveAndEnabled
            || (selected.FindAbove<Trellum.UI.Overlay>() is { } editor && IDialog.FindTopmost()?.Panel != editor);

    private void HandleTap()
    {
        if (IsTapDown)
        {
            tapStartTime = Time.Now;
            tapStartPos = InputPosition;
            previousInputPos = InputPosition;
        }
        else if (IsTapUp && IsPointerOverUI) Deselect();
        else if (IsTapUp)
        {
            previousInputPos = InputPosition;
            if (InputPosition == tapStartPos || Time.Now - tapStartTime <= tapTimeout) SelectObject(InputPosition);
        }
    }

    private void Drag(SceneObject selected)
    {
        if (previousInputCount == 2) originalScale = selected.LocalScale; // one of two fingers was lifted
        else if (!IsPointerOverUI)
        {
            var step = InputPosition - previousInputPos;
            selected.Position += new Vector3(step, 0);
            hasMoved |= step != default;
        }
        previousInputPos = InputPosition;
    }

    private void BeginPinch(SceneObject selected)
    {
        previousFirstInputPosition = InputPosition;
        previousSecondInputPosition = GetInputPosition(1);
        originalScale = selected.LocalScale;
        originalPinchDistance = Vector2.Distance(previousFirstInputPosition, previousSecondInputPosition);
    }

    private void IdentifyGesture()
    {
        var first = InputPosition;
        var second = GetInputPosition(1);
        if (HasMoved(first, previousFirstInputPosition) && HasMoved(second, previousSecondInputPosition))
        {
            if (originalPinchDistance > 0) ScaleObject(Vector2.Distance(first, second) / originalPinchDistance);
            var degrees = Angle(first, second) - Angle(previousFirstInputPosition, previousSecondInputPosition);
            RotateObject(MathF.IEEERemainder(degrees, 360));
            wasObjectTransformed = true;
        }
        previousFirstInputPosition = first;
        previousSecondInputPosition = second;

        static bool HasMoved(Vector2 now, Vector2 previous) => Vector2.Distance(now, previous) >= MinMovement;
    }

    private void Release(Interactable selected, Interactable? previous)
    {
        if (previousInputCount == 1)
        {
            wasObjectTransformed = hasMoved;
            hasMoved = false;
        }
        else if (previousInputCount == 2) originalScale = selected.Object.LocalScale;
        if (!wasObjectTransformed || selected != previous || previousInputCount == 0) return;
        OnObjectTransformedEvent.Raise(true);
        wasObjectTransformed = false;
    }

    private IEnumerator<Wait> AllowDeselecting()
    {
        yield return Wait.EndOfFrame;
        canDeselect = shouldDeselect;
    }
}
