using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>A handle of the <see cref="PlacingFrame"/>. Dragging it scales or turns the piece.</summary>
public sealed class PlacingHandle : Component, IPointerDown, IPointerUp, IDrag
{
    private const int MaxMoves = 3;
    private const float Gap = 0.05f; // between the handle and a button, in world units

    [Setup] private Task task;

    private SceneObject? piece;
    private Vector2 lastPosition; // the position of the finger, relative to the centre of the piece
    private Vector2 restPosition; // the position relative to the corner of the frame
    private bool isHeld;

    public enum Task { Size, Turn }

    protected override void OnCreated() => restPosition = Frame.Of(Object).Position;

    /// <summary>Attaches the handle to a piece, or hides it if there is none.</summary>
    public void AttachToPiece(SceneObject? newPiece)
    {
        piece = newPiece;
        isHeld = false;
        Object.Active = newPiece is not null;
    }

    /// <summary>
    /// Moves the handle to the frame's right corner, or to the left one if a button covers it there. Where buttons cover both corners,
    /// it moves off them. Keeps it in view.
    /// </summary>
    /// <param name="placingFrame">The frame, whose siblings are the buttons.</param>
    public void UpdatePosition(Bounds view, SceneObject placingFrame)
    {
        if (isHeld) return;
        MoveToCorner(isRight: true, view);
        if (FindCover(placingFrame) is null) return;
        MoveToCorner(isRight: false, view);
        for (var i = 0; i < MaxMoves && FindCover(placingFrame) is { } cover; i++) MoveOff(cover, view);
    }

    void IPointerDown.OnPointerDown(Press press)
    {
        lastPosition = RelativeToCenter(press);
        isHeld = true;
    }

    void IPointerUp.OnPointerUp(Press press) => isHeld = false;

    void IDrag.OnDrag(Press press)
    {
        var position = RelativeToCenter(press);
        if (position == default || lastPosition == default) return;
        if (task == Task.Size) piece?.Get<PinchScale>()?.Scale(position.Length() / lastPosition.Length());
        else
        {
            var angle = MathF.Atan2(lastPosition.X * position.Y - lastPosition.Y * position.X, Vector2.Dot(lastPosition, position));
            piece?.Get<TwistRotate>()?.Rotate(float.RadiansToDegrees(angle));
        }
        lastPosition = RelativeToCenter(press);
    }

    private void MoveToCorner(bool isRight, Bounds view)
    {
        var frame = Frame.Of(Object);
        frame.Pivot = frame.AnchorMin = frame.AnchorMax = frame.Pivot with { X = isRight ? 1 : 0 };
        frame.Position = isRight ? restPosition : restPosition with { X = -restPosition.X };
        var bounds = Get<Image>()!.Bounds;
        var nearest = Vector2.Clamp(bounds.Center, view.Min + bounds.Size / 2, view.Max - bounds.Size / 2);
        if (nearest != bounds.Center) Object.Position += new Vector3(nearest - bounds.Center, 0);
    }

    /// <summary>Moves the handle above a button in the lower half of the view, and below one in the upper half.</summary>
    private void MoveOff(Bounds cover, Bounds view)
    {
        var bounds = Get<Image>()!.Bounds;
        var distance = cover.Center.Y < view.Center.Y ? cover.Max.Y + Gap - bounds.Min.Y : cover.Min.Y - Gap - bounds.Max.Y;
        Object.Position += new Vector3(0, distance, 0);
    }

    /// <summary>Returns the bounds of a button or of another handle that covers this one, or null.</summary>
    private Bounds? FindCover(SceneObject frame)
    {
        foreach (var button in frame.Parent!.Children)
            if (button != frame && Covers(button)) return button.Get<Image>()!.Bounds;
        foreach (var handle in frame.Children)
        {
            if (handle == Object) break; // the handles that follow avoid this one
            if (Covers(handle)) return handle.Get<Image>()!.Bounds;
        }
        return null;
    }

    private bool Covers(SceneObject other) =>
        other.Active && other.Get<Image>() is { } image && image.Bounds.Overlaps(Get<Image>()!.Bounds);

    private Vector2 RelativeToCenter(Press press) =>
        press.WorldPosition - (piece.Alive()?.FindBelow<Collider>()?.Center ?? press.WorldPosition);
}
