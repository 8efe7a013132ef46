using System.Numerics;
using Engine.Objects;

namespace Engine.Physics;

/// <summary>A shape that queries can find and other colliders can touch.</summary>
public abstract class Collider : Component
{
    private static readonly Outline restOutline = new(); // shared by all, since each result is used at once

    private readonly Outline outline = new();
    private bool isOutdated = true;

    /// <summary>The centre of the shape, in the object's local coordinates.</summary>
    [Setup] public Vector2 Offset { get; set { field = value; OnMoved(); } }

    /// <summary>Whether contacts with all colliders are reported; see <see cref="Component.OnContactEnter"/>.</summary>
    [Setup] public bool IsTrigger { get; set { field = value; OnMoved(); } }

    /// <summary>The axis-aligned bounds of the shape in the world. Up to date even if the collider is disabled.</summary>
    public Bounds Bounds => Outline.Bounds;

    /// <summary>The bounds as if no clip were playing on the object or its ancestors.</summary>
    public Bounds RestBounds
    {
        get
        {
            if (!Object.IsDisplaced) return Bounds;
            UpdateOutline(restOutline, Object.RestToWorld);
            return restOutline.Bounds;
        }
    }

    /// <summary>The centre of the shape in the world.</summary>
    public Vector2 Center => Vector2.Transform(Offset, Object.ToWorld);

    /// <summary>The body that the collider belongs to, or null.</summary>
    public Body? Body => FindAbove<Body>();

    /// <summary>The collider's entry in a <see cref="Grid"/>.</summary>
    internal GridEntry GridEntry;

    internal List<Contact> OwnContacts { get; } = [];

    /// <summary>Whether the contacts have to be examined again.</summary>
    internal bool HasChanged { get; set; }

    /// <summary>The current shape in the world.</summary>
    internal Outline Outline
    {
        get
        {
            if (!isOutdated && IsRunning) return outline;
            var toWorld = Object.ToWorld; // read first, since it may update the interface's layout and so move this collider
            isOutdated = false;
            UpdateOutline(outline, toWorld);
            return outline;
        }
    }

    public bool Contains(Vector2 point) => Outline.Contains(point);

    public bool Touches(Collider other) => Outline.Touches(other.Outline);

    protected internal sealed override void OnMoved()
    {
        isOutdated = true;
        if (!IsRunning) return;
        Space.Grids.MarkChanged(this);
        Contacts.MarkChanged(this);
    }

    protected sealed override void OnEnabled() => OnMoved();

    protected sealed override void OnDisabled()
    {
        GridEntry.Grid?.Remove(this);
        Contacts.MarkChanged(this);
    }

    private protected abstract void UpdateOutline(Outline outline, Matrix3x2 toWorld);
}
