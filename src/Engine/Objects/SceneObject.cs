using System.Numerics;
using Engine.Interface;
using Engine.Physics;

namespace Engine.Objects;

/// <summary>A thing in a scene: a name, a place, children, and the components that make it what it is.</summary>
public sealed class SceneObject : IMortal
{
    private static int lastId;

    private readonly List<Component> components = [];
    private readonly List<SceneObject> children = [];
    private List<Component>? followers; // components that want to know when the object moves
    private List<Component>? listeners; // components that want to know what touches it
    private Scene? scene; // of a root; all others ask upwards
    private Vector3 localPosition;
    private Vector3 localScale = Vector3.One;
    private float localAngle;
    private Matrix3x2 motion = Matrix3x2.Identity;
    private Matrix3x2 toWorld = Matrix3x2.Identity;
    private float depth;
    private bool isPlaceKnown;
    private bool isSwitchedOn = true;
    private bool isDoomed;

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
    public int Layer { get; set; }

    /// <summary>One of its components wants to hear of lasting contacts.</summary>
    internal bool WatchesContacts { get; private set; }

    /// <summary>The frame that lays it out, if it belongs to the interface.</summary>
    public Frame? Frame { get; internal set; }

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
        set
        {
            if (localAngle == value) return;
            localAngle = value;
            MarkMoved();
        }
    }

    /// <summary>Size in the world; negative across when mirrored.</summary>
    public Vector2 Scale => Places.Parts(ToWorld).Scale;

    /// <summary>Size against the parent. The third number has no effect on children's depth.</summary>
    public Vector3 LocalScale
    {
        get => localScale;
        set
        {
            if (localScale == value) return;
            localScale = value;
            MarkMoved();
        }
    }

    /// <summary>What clips lay over its place while they play, in the parent's units. It is never copied, and the object's own place knows nothing of it.</summary>
    internal Matrix3x2 Motion
    {
        get => motion;
        set
        {
            if (motion == value) return;
            motion = value;
            MarkMoved();
        }
    }

    /// <summary>From the object's own coordinates to the world's.</summary>
    public Matrix3x2 ToWorld
    {
        get { FindPlace(); return toWorld; }
    }

    /// <summary>From the world's coordinates to the object's own.</summary>
    public Matrix3x2 FromWorld => Places.Back(ToWorld);

    /// <summary>Its place among its parent's children, or among the roots of its scene.</summary>
    public int SiblingIndex
    {
        get => Parent?.children.IndexOf(this) ?? scene?.IndexOf(this) ?? 0;
        set
        {
            if (Parent is null) return;
            Parent.children.Remove(this);
            Parent.children.Insert(Math.Clamp(value, 0, Parent.children.Count), this);
            Parent.Frame?.ChildrenChanged();
            if (IsActive) Scenes.Revision++;
        }
    }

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

    /// <summary>Its own component of a kind, class or interface.</summary>
    public T? Get<T>() where T : class
    {
        foreach (var component in components)
            if (component is T { } found && !component.IsGone) return found;
        return null;
    }

    /// <summary>The nearest component of a kind, on the object or above it.</summary>
    public T? Find<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at.Get<T>() is { } found) return found;
        return null;
    }

    /// <summary>The first component of a kind, on the object or below it.</summary>
    public T? FindBelow<T>(bool inactiveToo = false) where T : class
    {
        if (!inactiveToo && !IsSearchable) return null;
        if (Get<T>() is { } own) return own;
        foreach (var child in children)
            if ((inactiveToo || child.isSwitchedOn) && child.FindBelow<T>(inactiveToo) is { } found) return found;
        return null;
    }

    /// <summary>All components of a kind, on the object and below it, from the top down.</summary>
    public List<T> AllBelow<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        if (inactiveToo || IsSearchable) CollectBelow(found, inactiveToo);
        return found;
    }

    /// <summary>All components of a kind, on the object and above it, nearest first.</summary>
    public List<T> AllAbove<T>(bool inactiveToo = false) where T : class
    {
        var found = new List<T>();
        for (var at = this; at is not null; at = at.Parent)
            if (inactiveToo || at.IsSearchable) at.CollectOwn(found);
        return found;
    }

    /// <summary>The child of that name, or the one at a path such as Main/Open.</summary>
    public SceneObject? Child(string path)
    {
        var at = this;
        foreach (var name in path.Split('/'))
        {
            at = at.children.Find(child => child.Name == name);
            if (at is null) return null;
        }
        return at;
    }

    public bool IsBelow(SceneObject other)
    {
        for (var at = this; at is not null; at = at.Parent)
            if (at == other) return true;
        return false;
    }

    /// <summary>Gives it another parent, or none. Unless told otherwise it stays where it is in the world.</summary>
    public void SetParent(SceneObject? parent, bool keepPlace = true)
    {
        if (IsGone) return;
        if (parent == Parent && (parent is not null || Scene == Scenes.Active)) return;
        if (parent is not null && parent.IsBelow(this)) throw new InvalidOperationException($"{parent.Path} can't hold {Path}: it is a part of it");
        var (place, z) = (ToWorld, Position.Z);
        Leave();
        Parent = parent;
        if (parent is null) (scene = Scenes.Active).Add(this);
        else parent.children.Add(this);
        if (keepPlace) StayAt(place, z);
        MarkMoved();
        Frame?.ParentChanged();
        parent?.Frame?.ChildrenChanged();
        UpdateDying();
        UpdateActive();
    }

    /// <summary>Keeps the object, and all below it, when the scene changes.</summary>
    public void KeepAcrossScenes() => MoveTo(Scenes.Kept);

    /// <summary>A living copy with the same set-up values, name and switches; what is switched off sleeps on.</summary>
    public SceneObject Copy(SceneObject? parent = null) => Copies.Make(this, parent, null);

    /// <summary>A living copy that stands at a place in the world from its first moment.</summary>
    public SceneObject Copy(Vector3 position, SceneObject? parent = null) => Copies.Make(this, parent, position);

    /// <summary>Takes effect when the frame ends; until then all can still be read. Twice does no harm.</summary>
    public void Destroy()
    {
        if (isDoomed || IsGone) return;
        isDoomed = true;
        UpdateDying();
        GameLoop.Destroy(this);
    }

    public override string ToString() => Path;

    /// <summary>Wakes whole trees together: all are created before the first is enabled.</summary>
    internal static void Wake(IReadOnlyList<SceneObject> trees)
    {
        var waking = new List<Component>();
        foreach (var tree in trees) tree.MarkActive(waking);
        foreach (var component in waking)
            if (component.Object.IsActive) component.Create();
        foreach (var component in waking) component.UpdateRunning();
    }

    internal void MoveTo(Scene target)
    {
        if (IsGone) return;
        var (place, z) = (ToWorld, Position.Z);
        Leave();
        Parent = null;
        (scene = target).Add(this);
        StayAt(place, z);
        MarkMoved();
        if (IsActive != (isSwitchedOn && target.IsLive)) UpdateActive();
    }

    /// <summary>Puts a tree into a scene without waking it yet.</summary>
    internal void Settle(Scene target)
    {
        Leave();
        Parent = null;
        (scene = target).Add(this);
    }

    /// <summary>Puts a detached tree below a parent, at the place that it has there, without waking it yet.</summary>
    internal void Hang(SceneObject parent)
    {
        Leave();
        Parent = parent;
        parent.children.Add(this);
        MarkMoved();
        Frame?.ParentChanged();
        parent.Frame?.ChildrenChanged();
        UpdateDying();
    }

    internal void WakeIfDue() => UpdateActive();

    /// <summary>Same place, size, frame, layer and switch as another object.</summary>
    internal void TakePlaceOf(SceneObject other)
    {
        Layer = other.Layer;
        isSwitchedOn = other.isSwitchedOn;
        (localPosition, localAngle, localScale) = (other.LocalPosition, other.localAngle, other.localScale);
        if (other.Frame is { } frame) Frame = frame.CopyFor(this);
    }

    internal void SetLocalPlace(Vector3 position)
    {
        if (localPosition == position) return;
        localPosition = position;
        MarkMoved();
    }

    internal void Bury()
    {
        if (IsGone) return;
        SayGoodbye();
        Leave();
        Vanish();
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

    /// <summary>Whether it comes later in the tree: where all else is equal, that one is drawn over the other.</summary>
    internal bool IsDrawnAfter(SceneObject other)
    {
        var (one, two) = (this, other);
        var (depth, otherDepth) = (one.CountAbove(), two.CountAbove());
        for (var i = otherDepth; i < depth; i++) one = one.Parent!;
        for (var i = depth; i < otherDepth; i++) two = two.Parent!;
        if (one == two) return depth > otherDepth;
        while (one.Parent != two.Parent) (one, two) = (one.Parent!, two.Parent!);
        return one.Parent is null && one.scene != two.scene ? one.Id > two.Id : one.SiblingIndex > two.SiblingIndex;
    }

    internal void MarkMoved()
    {
        if (!isPlaceKnown) return;
        isPlaceKnown = false;
        if (followers is not null)
            foreach (var follower in followers) follower.OnMoved();
        foreach (var child in children) child.MarkMoved();
    }

    private bool IsSearchable => IsActive || (isSwitchedOn && Scene is null);

    private void CollectOwn<T>(List<T> found) where T : class
    {
        foreach (var component in components)
            if (component is T { } match && !component.IsGone) found.Add(match);
    }

    internal void CollectBelow<T>(List<T> found, bool inactiveToo) where T : class
    {
        CollectOwn(found);
        foreach (var child in children)
            if (inactiveToo || child.isSwitchedOn) child.CollectBelow(found, inactiveToo);
    }

    private int CountAbove() => Parent is null ? 0 : 1 + Parent.CountAbove();

    private void FindPlace()
    {
        Frame?.Settle();
        if (isPlaceKnown) return;
        isPlaceKnown = true;
        var local = Places.Moved(Places.Matrix(localPosition, localAngle, localScale), motion);
        (toWorld, depth) = Parent is null ? (local, localPosition.Z) : (local * Parent.ToWorld, localPosition.Z + Parent.Position.Z);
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

    private void Leave()
    {
        if (IsActive) Scenes.Revision++;
        if (Parent is not null)
        {
            Parent.children.Remove(this);
            Parent.Frame?.ChildrenChanged();
        }
        else scene?.Remove(this);
        scene = null;
    }

    private void UpdateDying()
    {
        var isDying = isDoomed || Parent is { IsDying: true };
        if (isDying == IsDying) return;
        IsDying = isDying;
        foreach (var child in children) child.UpdateDying();
    }

    private void UpdateActive()
    {
        if (IsGone) return;
        var isActive = isSwitchedOn && (Parent?.IsActive ?? scene is { IsLive: true });
        if (isActive == IsActive) return;
        if (isActive) Wake([this]);
        else Sleep();
    }

    private void MarkActive(List<Component> waking)
    {
        if (!isSwitchedOn) return;
        IsActive = true;
        waking.AddRange(components);
        foreach (var child in children) child.MarkActive(waking);
    }

    private void Sleep()
    {
        var sleeping = new List<Component>();
        MarkInactive(sleeping);
        foreach (var component in sleeping) component.UpdateRunning();
        foreach (var component in sleeping)
            if (!component.Object.IsActive) component.StopAllRoutines();
    }

    private void MarkInactive(List<Component> sleeping)
    {
        if (!IsActive) return;
        IsActive = false;
        sleeping.AddRange(components);
        foreach (var child in children) child.MarkInactive(sleeping);
    }

    private void SayGoodbye()
    {
        foreach (var component in components.ToArray()) component.SayGoodbye();
        // A child that was handed on meanwhile is no longer here, and lives.
        foreach (var child in children.ToArray())
            if (child.Parent == this) child.SayGoodbye();
    }

    private void Vanish()
    {
        // What came to life during the farewell goes as well.
        foreach (var component in components.ToArray()) component.SayGoodbye();
        IsGone = true;
        IsActive = false;
        foreach (var component in components) component.Vanish();
        foreach (var child in children) child.Vanish();
    }
}
