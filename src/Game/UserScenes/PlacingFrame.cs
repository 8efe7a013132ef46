using System.Numerics;
using Engine.Drawing;
using Engine.Interface;
using Engine.Objects;
using Engine.Physics;

namespace Game.UserScenes;

/// <summary>A frame and a glow around the piece that is being placed. Its handles scale and turn the piece with a single finger.</summary>
public sealed class PlacingFrame : Component
{
    private const float GlowSize = 1.5f;
    private const float GlowDepthOffset = 0.001f;

    [Setup] private float margin = 24;
    [Setup] private Sprite? glow;
    [Setup] private List<PlacingHandle> handles = [];

    private Collider? shape;

    /// <summary>Shows the frame around a piece, or hides it if there is none.</summary>
    /// <param name="canBeTurned">Whether the frame has handles.</param>
    public void Surround(SceneObject? piece, bool canBeTurned)
    {
        shape = piece?.FindBelow<Collider>();
        foreach (var handle in handles) handle.AttachToPiece(canBeTurned ? piece : null);
        Object.Active = shape is not null;
        glow?.Object.Active = shape is not null;
        if (shape is null) return;
        if (piece?.FindBelow<Sprite>() is { } picture && glow is not null)
        {
            glow.Layer = picture.Layer;
            glow.Order = picture.Order;
        }
        OnLateFrame();
    }

    protected override void OnLateFrame()
    {
        if (shape.Alive() is not { } collider || Camera.Main is not { } camera) return;
        var canvasUnitsPerWorldUnit = Canvas.Height / camera.View.Size.Y;
        var frame = Frame.Of(Object);
        frame.Position = (collider.Center - camera.View.Center) * canvasUnitsPerWorldUnit;
        frame.Size = GetSize(collider) * canvasUnitsPerWorldUnit + new Vector2(2 * margin);
        Object.LocalAngle = collider.Object.Angle;
        foreach (var handle in handles) handle.UpdatePosition(camera.View, placingFrame: Object);
        if (glow?.Picture is not { } glowPicture) return;
        glow.Object.Position = new Vector3(collider.Center, collider.Object.Position.Z + GlowDepthOffset);
        glow.Object.LocalScale = new Vector3(GetSize(collider) * GlowSize / glowPicture.Size * Picture.UnitsPerWorldUnit, 1);
    }

    private static Vector2 GetSize(Collider shape) => shape is Box box ? box.Size * Vector2.Abs(box.Object.Scale) : shape.Bounds.Size;
}
