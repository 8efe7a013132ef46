using System.Numerics;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;
using Game.WorldModel.Made;

namespace Game.UserScenes;

/// <summary>Pulled away from the middle of a piece, or round it, it makes the piece larger or turns it.</summary>
public sealed class PlacingHandle : Component, IPointerDown, IDrag
{
    [Setup] private Task task;

    private SceneObject? piece;
    private Vector2 last; // from the piece's middle

    public enum Task { Size, Turn }

    /// <summary>Belongs to a piece from now on, or hides.</summary>
    public void Hold(SceneObject? thing)
    {
        piece = thing;
        Object.Active = thing is not null;
    }

    void IPointerDown.OnPointerDown(Press press) => last = FromMiddle(press);

    void IDrag.OnDrag(Press press)
    {
        var now = FromMiddle(press);
        if (now == default || last == default) return;
        if (task == Task.Size) piece?.Get<PinchScale>()?.Scale(now.Length() / last.Length());
        else piece?.Get<TwistRotate>()?.Rotate(float.RadiansToDegrees(MathF.Atan2(last.X * now.Y - last.Y * now.X, Vector2.Dot(last, now))));
        last = FromMiddle(press);
    }

    private Vector2 FromMiddle(Press press) => press.WorldPosition - (piece.Alive()?.FindBelow<Collider>()?.Center ?? press.WorldPosition);
}
