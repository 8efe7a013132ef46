using System.Numerics;
using Engine.Interface;
using Engine.Physics;

namespace Engine.Objects;

/// <summary>A thing in a scene: a name, a place, children, and the components that make it what it is.</summary>
public sealed partial class SceneObject : IMortal
{
    private static int lastId;

    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private List<Component>? followers; // components that want to know when the object moves
    private List<Component>? listeners; // components that want to know what touches it
    private Scene? scene; // of a root; all others ask upwards
    private bool isSwitchedOn = true;

    /// <summary>A new, empty object in the active scene, or below a parent.</summary>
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

    /// <summary>Unique for the whole run.</summary>
    public int Id { get; }

    public SceneObject? Parent { get; private set; }

    public IReadOnlyList<SceneObject> Children => children;

    public IReadOnlyList<Component> Components => components;

    /// <summary>The scene it is in; none for templates, which never wake.</summary>
    public Scene? Scene => Root.scene;

    public SceneObject Root => Parent?.Root ?? this;

    /// <summary>Names from the root down, such as Table/Top/Cup.</summary>
    public string Path => Parent is null ? Name : $"{Parent.Path}/{Name}";

    /// <summary>Its own switch. Switching it on wakes what never was awake, before this returns.</summary>
    public bool Active
    {
        get => isSwitchedOn;
        set
        {
            if (isSwitchedOn == value) return;
            isSwitchedOn = value;
            Parent?.Frame?.ChildrenChanged();
            UpdateActive();
        }
    }

    /// <summary>Switched on, as is everything above it, in a living scene.</summary>
    public bool IsActive { get; private set; }

    public bool IsGone { get; private set; }

    /// <summary>Destroyed, or below something that is; gone when the frame ends.</summary>
    public bool IsDying { get; private set; }

    /// <summary>Its physics layer, from 0 to 31: which queries find its colliders.</summary>
    public int Layer
    {
        get;
        set
        {
            if (field == value) return;
            field = value;
            foreach (var component in components)
                if (component is Collider { IsRunning: true } collider) Space.Grids.Follow(collider);
        }
    }

    /// <summary>One of its components wants to hear of lasting contacts.</summary>
    internal bool WatchesContacts { get; private set; }

    /// <summary>The frame that lays it out, if it belongs to the interface.</summary>
    public Frame? Frame { get; internal set; }

    /// <summary>The root of a detached tree: it can be read and copied, but never wakes.</summary>
    public static SceneObject Detached(string name) => new(name, null, null);

    /// <summary>Makes a component; on an active object it is created and enabled before this returns.</summary>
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
        if (WatchesContacts) MarkMoved(); // what touches it already is looked at anew
        component.Create();
        component.UpdateRunning();
    }

    /// <summary>A living copy with the same set-up values, name and switches; what is switched off sleeps on.</summary>
    public SceneObject Copy(SceneObject? parent = null) => Copies.Make(this, parent, null);

    /// <summary>A living copy that stands at a place in the world from its first moment.</summary>
    public SceneObject Copy(Vector3 position, SceneObject? parent = null) => Copies.Make(this, parent, position);

    public override string ToString() => Path;

    /// <summary>Same place, size, frame, layer and switch as another object.</summary>
    internal void TakePlaceOf(SceneObject other)
    {
        Layer = other.Layer;
        isSwitchedOn = other.isSwitchedOn;
        (localPosition, localAngle, localScale) = (other.LocalPosition, other.localAngle, other.localScale);
        if (other.Frame is { } frame) Frame = frame.CopyFor(this);
    }

    internal void Remove(Component component)
    {
        component.SayGoodbye();
        component.Vanish();
        components.Remove(component);
        followers?.Remove(component);
        listeners?.Remove(component);
    }

    internal void TellContact(Collider other, ContactMoment moment)
    {
        for (int i = 0, count = listeners?.Count ?? 0; i < count; i++) listeners![i].TellContact(other, moment);
    }
}
