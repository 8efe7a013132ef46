using System.Numerics;

namespace Engine.Objects;

// Where it is: in its parent, and in the world.
public sealed partial class SceneObject
{
    private Vector3 localPosition;
    private Vector3 localScale = Vector3.One;
    private float localAngle;
    private Matrix3x2 motion = Matrix3x2.Identity;
    private Matrix3x2 toWorld = Matrix3x2.Identity;
    private float depth;
    private bool isPlaceKnown;

    /// <summary>Place in the world, z being the depth: the smaller, the nearer.</summary>
    public Vector3 Position
    {
        get { FindPlace(); return new Vector3(toWorld.M31, toWorld.M32, depth); }
        set
        {
            var local = new Vector2(value.X, value.Y);
            if (Parent is not null) local = Vector2.Transform(local, Places.Back(Parent.ToWorld));
            LocalPosition = new Vector3(local - motion.Translation, value.Z - (Parent?.Position.Z ?? 0));
        }
    }

    public Vector3 LocalPosition
    {
        get { Frame?.Settle(); return localPosition; }
        set
        {
            if (LocalPosition == value) return;
            localPosition = value;
            Frame?.WasPlaced(value);
            MarkMoved();
        }
    }

    /// <summary>Degrees against the clock, in the world.</summary>
    public float Angle
    {
        get => Places.Parts(ToWorld).Angle;
        set => LocalAngle = Parent is null ? value : Places.Parts(Places.Matrix(default, value, Vector3.One) * Places.Back(Parent.ToWorld)).Angle;
    }

    public float LocalAngle
    {
        get => localAngle;
        set => Change(ref localAngle, value);
    }

    /// <summary>Size in the world; negative across when mirrored.</summary>
    public Vector2 Scale => Places.Parts(ToWorld).Scale;

    /// <summary>Size against the parent. The third number has no effect on children's depth.</summary>
    public Vector3 LocalScale
    {
        get => localScale;
        set => Change(ref localScale, value);
    }

    /// <summary>What clips lay over its place while they play, in the parent's units. It is never copied, and the object's own place knows nothing of it.</summary>
    internal Matrix3x2 Motion
    {
        get => motion;
        set => Change(ref motion, value);
    }

    /// <summary>Its place in the world as if no clip played: where it rests, wherever it is seen just now. Whoever measures or saves asks for this one.</summary>
    public Vector2 RestPosition
    {
        get => IsSwaying ? StillToWorld.Translation : new Vector2(Position.X, Position.Y);
        set
        {
            var local = Parent is null ? value : Vector2.Transform(value, Parent.StillFromWorld);
            LocalPosition = new Vector3(local, LocalPosition.Z);
        }
    }

    /// <summary>Whether a clip holds it, or anything above it, away from its own place just now.</summary>
    public bool IsSwaying => !motion.IsIdentity || Parent is { IsSwaying: true };

    /// <summary>From the object's own coordinates to the world's.</summary>
    public Matrix3x2 ToWorld
    {
        get { FindPlace(); return toWorld; }
    }

    /// <summary>The same, as if no clip played on it or above it.</summary>
    public Matrix3x2 StillToWorld
    {
        get
        {
            var local = Places.Matrix(LocalPosition, localAngle, localScale);
            return Parent is null ? local : local * Parent.StillToWorld;
        }
    }

    /// <summary>From the world's coordinates to the object's own.</summary>
    public Matrix3x2 FromWorld => Places.Back(ToWorld);

    /// <summary>The same, as if no clip played on it or above it.</summary>
    public Matrix3x2 StillFromWorld => Places.Back(StillToWorld);

    /// <summary>Where something on this object rests that is seen at a place.</summary>
    public Vector2 ToRest(Vector2 seen) => IsSwaying ? Vector2.Transform(seen, FromWorld * StillToWorld) : seen;

    /// <summary>Where something on this object is seen just now that rests at a place.</summary>
    public Vector2 FromRest(Vector2 rest) => IsSwaying ? Vector2.Transform(rest, StillFromWorld * ToWorld) : rest;

    internal void SetLocalPlace(Vector3 position) => Change(ref localPosition, position);

    internal void MarkMoved()
    {
        if (!isPlaceKnown) return;
        isPlaceKnown = false;
        if (followers is not null)
            foreach (var follower in followers) follower.OnMoved();
        foreach (var child in children) child.MarkMoved();
    }

    /// <summary>Takes a place in the world, whatever is above it.</summary>
    internal void StayAt(Matrix3x2 place, float z)
    {
        var local = Places.Unmoved(Parent is null ? place : place * Places.Back(Parent.ToWorld), motion);
        var (angle, scale) = Places.Parts(local);
        localPosition = new Vector3(local.M31, local.M32, z - (Parent?.Position.Z ?? 0));
        localAngle = angle;
        localScale = new Vector3(scale, localScale.Z);
        Frame?.WasPlaced(localPosition);
    }

    /// <summary>Keeps its place in the world when what is above it has changed, and its own angle and size. What clips do to either parent just now stays with them.</summary>
    /// <param name="place">Where it was seen.</param>
    /// <param name="still">Where it was apart from all clips.</param>
    private void StayAt(Matrix3x2 place, Matrix3x2 still, float z)
    {
        StayAt(place, z);
        var (angle, scale) = Places.Parts(Parent is null ? still : still * Places.Back(Parent.StillToWorld));
        (localAngle, localScale) = (angle, new Vector3(scale, localScale.Z));
    }

    private void Change<T>(ref T field, T value) where T : IEquatable<T>
    {
        if (field.Equals(value)) return;
        field = value;
        MarkMoved();
    }

    private void FindPlace()
    {
        Frame?.Settle();
        if (isPlaceKnown) return;
        isPlaceKnown = true;
        var local = Places.Moved(Places.Matrix(localPosition, localAngle, localScale), motion);
        (toWorld, depth) = Parent is null ? (local, localPosition.Z) : (local * Parent.ToWorld, localPosition.Z + Parent.Position.Z);
    }
}
