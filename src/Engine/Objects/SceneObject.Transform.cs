using System.Numerics;

namespace Engine.Objects;

// Position, angle and scale, in the parent and in the world.
public sealed partial class SceneObject
{
    private Vector3 localPosition;
    private Vector3 localScale = Vector3.One;
    private float localAngle;
    private Matrix3x2 motion = Matrix3x2.Identity;
    private Matrix3x2 toWorld = Matrix3x2.Identity;
    private float depth;
    private bool isTransformUpToDate;

    /// <summary>The position in the world. Objects with a smaller z are nearer to the viewer.</summary>
    public Vector3 Position
    {
        get { UpdateTransform(); return new Vector3(toWorld.M31, toWorld.M32, depth); }
        set
        {
            var local = new Vector2(value.X, value.Y);
            if (Parent is not null) local = Vector2.Transform(local, Transforms.Invert(Parent.ToWorld));
            LocalPosition = new Vector3(local - motion.Translation, value.Z - (Parent?.Position.Z ?? 0));
        }
    }

    public Vector3 LocalPosition
    {
        get { Frame?.Update(); return localPosition; }
        set
        {
            if (LocalPosition == value) return;
            localPosition = value;
            Frame?.OnObjectMoved(value);
            MarkMoved();
        }
    }

    /// <summary>The angle in the world, in degrees anticlockwise.</summary>
    public float Angle
    {
        get => Transforms.Decompose(ToWorld).Angle;
        set => LocalAngle = Parent is null
            ? value
            : Transforms.Decompose(Transforms.Matrix(default, value, Vector3.One) * Transforms.Invert(Parent.ToWorld)).Angle;
    }

    public float LocalAngle
    {
        get => localAngle;
        set => Change(ref localAngle, value);
    }

    /// <summary>The scale in the world. The width is negative if the object is mirrored.</summary>
    public Vector2 Scale => Transforms.Decompose(ToWorld).Scale;

    /// <summary>The scale relative to the parent. Z doesn't affect the depth of children.</summary>
    public Vector3 LocalScale
    {
        get => localScale;
        set => Change(ref localScale, value);
    }

    /// <summary>
    /// The displacement by playing clips, in the parent's units. It isn't copied, and isn't part of <see cref="LocalPosition"/>.
    /// </summary>
    internal Matrix3x2 Motion
    {
        get => motion;
        set => Change(ref motion, value);
    }

    /// <summary>The position in the world without the displacement by clips. Use this one to measure or save.</summary>
    public Vector2 RestPosition
    {
        get => IsDisplaced ? RestToWorld.Translation : new Vector2(Position.X, Position.Y);
        set
        {
            var local = Parent is null ? value : Vector2.Transform(value, Parent.RestFromWorld);
            LocalPosition = new Vector3(local, LocalPosition.Z);
        }
    }

    /// <summary>Whether a clip displaces the object or one of its ancestors.</summary>
    public bool IsDisplaced => !motion.IsIdentity || Parent is { IsDisplaced: true };

    /// <summary>Converts local to world coordinates.</summary>
    public Matrix3x2 ToWorld
    {
        get { UpdateTransform(); return toWorld; }
    }

    /// <summary>Converts local to world coordinates as if no clip were playing.</summary>
    public Matrix3x2 RestToWorld
    {
        get
        {
            var local = Transforms.Matrix(LocalPosition, localAngle, localScale);
            return Parent is null ? local : local * Parent.RestToWorld;
        }
    }

    /// <summary>Converts world to local coordinates.</summary>
    public Matrix3x2 FromWorld => Transforms.Invert(ToWorld);

    /// <summary>Converts world to local coordinates as if no clip were playing.</summary>
    public Matrix3x2 RestFromWorld => Transforms.Invert(RestToWorld);

    /// <summary>Converts a visible position on this object to the one it would have if no clip were playing.</summary>
    public Vector2 ToRest(Vector2 visible) => IsDisplaced ? Vector2.Transform(visible, FromWorld * RestToWorld) : visible;

    /// <summary>Converts a position on this object without clips to the one where it is visible now.</summary>
    public Vector2 FromRest(Vector2 rest) => IsDisplaced ? Vector2.Transform(rest, RestFromWorld * ToWorld) : rest;

    internal void SetLocalPosition(Vector3 position) => Change(ref localPosition, position);

    internal void MarkMoved()
    {
        if (!isTransformUpToDate) return;
        isTransformUpToDate = false;
        if (followers is not null)
            foreach (var follower in followers) follower.OnMoved();
        foreach (var child in children) child.MarkMoved();
    }

    /// <summary>Sets the local transform so that the object has this transform in the world.</summary>
    internal void SetWorldTransform(Matrix3x2 transform, float z)
    {
        var local = Transforms.RevertMotion(Parent is null ? transform : transform * Transforms.Invert(Parent.ToWorld), motion);
        var (angle, scale) = Transforms.Decompose(local);
        localPosition = new Vector3(local.M31, local.M32, z - (Parent?.Position.Z ?? 0));
        localAngle = angle;
        localScale = new Vector3(scale, localScale.Z);
        Frame?.OnObjectMoved(localPosition);
    }

    /// <summary>
    /// Keeps the transform in the world after a change of parent. Angle and scale ignore clips, so that no displacement becomes permanent.
    /// </summary>
    /// <param name="transform">The transform with which the object was visible.</param>
    /// <param name="restTransform">The transform without the displacement by clips.</param>
    private void SetWorldTransform(Matrix3x2 transform, Matrix3x2 restTransform, float z)
    {
        SetWorldTransform(transform, z);
        var (angle, scale) = Transforms.Decompose(Parent is null ? restTransform : restTransform * Transforms.Invert(Parent.RestToWorld));
        localAngle = angle;
        localScale = new Vector3(scale, localScale.Z);
    }

    private void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value)) return;
        field = value;
        MarkMoved();
    }

    private void UpdateTransform()
    {
        Frame?.Update();
        if (isTransformUpToDate) return;
        isTransformUpToDate = true;
        var local = Transforms.ApplyMotion(Transforms.Matrix(localPosition, localAngle, localScale), motion);
        (toWorld, depth) = Parent is null ? (local, localPosition.Z) : (local * Parent.ToWorld, localPosition.Z + Parent.Position.Z);
    }
}
