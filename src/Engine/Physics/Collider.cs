using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A shape that can be hit, touched and landed on.</summary>
public abstract class Collider : Component
{
    private static readonly Outline atRest = new(); // measured one at a time

    private readonly Outline outline = new();
    private bool isOutdated = true;

    /// <summary>From the object's place to the shape's middle, in the object's own units.</summary>
    [Setup] public Vector2 Offset { get; set { field = value; OnMoved(); } }

    /// <summary>Tells the game what enters and leaves it; see the contact steps of <see cref="Component"/>.</summary>
    [Setup] public bool IsTrigger { get; set { field = value; OnMoved(); } }

    /// <summary>The upright box around the shape in the world, as it is now, whether switched on or not.</summary>
    public Bounds Bounds => Outline.Bounds;

    /// <summary>The same as if no clip played on the object or above it.</summary>
    public Bounds RestBounds
    {
        get
        {
            if (!Object.IsSwaying) return Bounds;
            Shape(atRest, Object.StillToWorld);
            return atRest.Bounds;
        }
    }

    /// <summary>The middle of the shape in the world.</summary>
    public Vector2 Center => Vector2.Transform(Offset, Object.ToWorld);

    /// <summary>The nearest body on the object or above it.</summary>
    public Body? Body => FindAbove<Body>();

    /// <summary>Where the grids keep it.</summary>
    internal GridPlace Place;

    internal List<Contact> OwnContacts { get; } = [];

    /// <summary>Its contacts have to be looked at again.</summary>
    internal bool HasChanged { get; set; }

    /// <summary>Its shape, as it stands in the world now.</summary>
    internal Outline Outline
    {
        get
        {
            if (!isOutdated && IsRunning) return outline;
            var toWorld = Object.ToWorld;
            isOutdated = false;
            Shape(outline, toWorld);
            return outline;
        }
    }

    public bool Contains(Vector2 point) => Outline.Contains(point);

    public bool Touches(Collider other) => Outline.Touches(other.Outline);

    protected internal sealed override void OnMoved()
    {
        isOutdated = true;
        if (!IsRunning) return;
        Space.Grids.Follow(this);
        Contacts.Follow(this);
    }

    protected sealed override void OnEnabled() => OnMoved();

    protected sealed override void OnDisabled()
    {
        Place.Grid?.Remove(this);
        Contacts.Follow(this);
    }

    private protected abstract void Shape(Outline outline, Matrix3x2 toWorld);
}
