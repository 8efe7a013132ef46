using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.DiyObjects;

namespace Game.UserScenes;

/// <summary>A handle of the <see cref="PlacingFrame"/>. Dragging it scales or turns the piece.</summary>
public sealed class PlacingHandle : Component, IPointerDown, IPointerUp, IDrag
{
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

    /// <summary>Moves the handle to the frame's right corner, or to the left one if a button covers it there. Keeps it in view.</summary>
    /// <param name="placingFrame">The frame, whose siblings are the buttons.</param>
    public void UpdatePosition(Bounds view, SceneObject placingFrame)
    {
        if (isHeld) return;
        MoveToCorner(isRight: true, view);
        if (IsCovered(placingFrame)) MoveToCorner(isRight: false, view);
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

    private bool IsCovered(SceneObject frame)
    {
        var bounds = Get<Image>()!.Bounds;
        foreach (var other in frame.Parent!.Children)
            if (other != frame && other.Active && other.Get<Image>() is { } button && button.Bounds.Overlaps(bounds)) return true;
        return false;
    }

    private Vector2 RelativeToCenter(Press press) =>
        press.WorldPosition - (piece.Alive()?.FindBelow<Collider>()?.Center ?? press.WorldPosition);
}
