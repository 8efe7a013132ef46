using System.Numerics;
using Engine.Interface;
using Engine.Physics;

namespace Engine.Objects;

/// <summary>An object in a scene, with a name, a position, children and components.</summary>
public sealed partial class SceneObject : IDestroyable
{
    private static int lastId;

    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private List<Component>? followers; // components that override OnMoved
    private List<Component>? listeners; // components that override a contact event
    private Scene? scene; // set only on roots
    private bool isSwitchedOn = true;

    /// <summary>Creates an empty object in the active scene, or below a parent.</summary>
    public SceneObject(string name, SceneObject? parent = null) : this(name, parent, parent is null ? Scenes.Active : null) { }

    private SceneObject(string name, SceneObject? parent, Scene? scene)
    {
        Name = name;
        Id = Interlocked.Increment(ref lastId);
        Parent = parent;
        this.scene = scene;
        if (parent is null) scene?.Add(this);
        else parent.children.Add(this);
        IsActive = parent?.IsActive ?? scene is { IsLive: true };
    }

    public string Name { get; set; }

    /// <summary>The number of the object, unique for the whole run.</summary>
    public int Id { get; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The scene that contains the object; null for detached objects such as templates.</summary>
    public Scene? Scene => Root.scene;

    public SceneObject Root => Parent?.Root ?? this;

    /// <summary>The names from the root down to the object, such as Table/Top/Cup.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Whether the object itself is switched on. The setter creates components that become active for the first time.</summary>
    public bool Active
    {
        get => isSwitchedOn;
        set
        {
            if (isSwitchedOn == value) return;
            isSwitchedOn = value;
            Parent?.Frame?.OnChildrenChanged();
            UpdateActive();
        }
    }

    /// <summary>Whether the object and all its ancestors are switched on, in a loaded scene.</summary>
    public bool IsActive { get; private set; }

    public bool IsDestroyed { get; private set; }

    /// <summary>Whether the object or an ancestor will be destroyed at the end of the frame, or already is.</summary>
    public bool IsBeingDestroyed { get; private set; }

    /// <summary>The physics layer from 0 to 31, by which queries select colliders.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (var component in components)
                if (component is Collider { IsRunning: true } collider) Space.Grids.MarkChanged(collider);
        }
    }

    /// <summary>Whether a component on the object overrides <see cref="Component.OnContactStay"/>.</summary>
    internal bool WatchesContacts { get; private set; }

    /// <summary>The layout frame, if the object belongs to the interface.</summary>
    public Frame? Frame { get; internal set; }

    /// <summary>Creates the root of a detached tree, which stays inactive until it is added to a scene.</summary>
    public static SceneObject Detached(string name) => new(name, null, null);

    /// <summary>Adds a component. On an active object it is created and enabled before this method returns.</summary>
    /// <param name="setUp">Sets values before the component is created.</param>
    public T Add<T>(Action<T>? setUp = null) where T : Component, new()
    {
        var component = new T();
        component.AttachTo(this);
        setUp?.Invoke(component);
        Add(component);
        return component;
    }

    public void Add(Component component)
    {
        component.AttachTo(this);
        if (component is IFramed) Frame.Of(this).Invalidate();
        components.Add(component);
        if ((component.Type.Steps & ComponentSteps.Moved) != 0) (followers ??= []).Add(component);
        if ((component.Type.Steps & ComponentSteps.Contacts) != 0) (listeners ??= []).Add(component);
        WatchesContacts |= (component.Type.Steps & ComponentSteps.LastingContacts) != 0;
        if (!IsActive) return;
        if (WatchesContacts) MarkMoved(); // has existing contacts examined again
        component.Create();
        component.UpdateRunning();
    }

    /// <summary>Copies the object into the active scene or below a parent, with its set-up values, name and active states.</summary>
    public SceneObject Copy(SceneObject? parent = null) => ObjectCopier.Make(this, parent, null);

    /// <summary>Copies the object to a position in the world, which the copy has before any of its components is created.</summary>
    public SceneObject Copy(Vector3 position, SceneObject? parent = null) => ObjectCopier.Make(this, parent, position);

    public override string ToString() => Path;

    /// <summary>Takes over the transform, frame, layer and active state of another object.</summary>
    internal void CopyTransformFrom(SceneObject other)
    {
        Layer = other.Layer;
        isSwitchedOn = other.isSwitchedOn;
        localPosition = other.LocalPosition;
        localAngle = other.localAngle;
        localScale = other.localScale;
        if (other.Frame is { } frame) Frame = frame.CopyFor(this);
    }

    internal void Remove(Component component)
    {
        component.DisableAndNotify();
        component.MarkDestroyed();
        components.Remove(component);
        followers?.Remove(component);
        listeners?.Remove(component);
    }

    internal void NotifyContact(Collider other, ContactPhase phase)
    {
        for (int i = 0, count = listeners?.Count ?? 0; i < count; i++) listeners![i].NotifyContact(other, phase);
    }
}
