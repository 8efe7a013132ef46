using Engine.Physics;

namespace Engine.Objects;

/// <summary>
/// A piece of behaviour on a scene object. It is created once, then enabled, then started;
/// takes its steps while it is enabled on an active object; and is disabled before it is destroyed.
/// </summary>
public abstract class Component : IMortal
{
    private SceneObject? sceneObject;
    private bool isEnabled = true;
    private bool isDoomed;
    private bool isLeaving;
    private List<Routine>? routines;
    private List<Holds>? holds;

    /// <summary>The object that it belongs to, also after it is gone.</summary>
    public SceneObject Object => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} is on no object yet");

    public string Name => Object.Name;

    /// <summary>Where it is, for log lines: the object's path and the component's name.</summary>
    public string Path => $"{sceneObject?.Path}.{GetType().Name}";

    /// <summary>Its own switch; the object has another.</summary>
    public bool Enabled
    {
        get => isEnabled;
        set
        {
            if (isEnabled == value) return;
            isEnabled = value;
            if (IsCreated) UpdateRunning();
        }
    }

    /// <summary>Switched on, on an object that is active in a living scene.</summary>
    public bool IsActiveAndEnabled => isEnabled && !IsGone && !isLeaving && sceneObject is { IsActive: true };

    public bool IsGone { get; private set; }

    /// <summary>Destroyed, or on an object that is; gone when the frame ends.</summary>
    public bool IsDying => isDoomed || sceneObject is { IsDying: true };

    internal bool IsCreated { get; private set; }

    internal bool IsStarted { get; private set; }

    /// <summary>Created, enabled and on an active object: takes its steps.</summary>
    internal bool IsRunning { get; private set; }

    internal ComponentType Type => field ??= ComponentType.Of(GetType());

    /// <summary>Shorthand for the object's own component of a kind.</summary>
    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>The nearest component of a kind, on the object or above it.</summary>
    public T? FindAbove<T>() where T : class => Object.FindAbove<T>();

    /// <summary>Starts work that spans frames. It runs at once, up to its first wait.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        var routine = new Routine(this, steps);
        if (sceneObject is not { IsActive: true } || IsGone)
        {
            Log.Warning($"{Path}: a routine can't start while the object is inactive");
            routine.Stop();
            return routine;
        }
        (routines ??= []).Add(routine);
        GameLoop.Add(routine);
        routine.Run();
        return routine;
    }

    public void StopRoutine(Routine? routine) => routine?.Stop();

    public void StopAllRoutines()
    {
        if (routines is not { Count: > 0 } running) return;
        routines = null;
        foreach (var routine in running) routine.Stop();
    }

    /// <summary>Takes this one component off its object at the end of the frame.</summary>
    public void Destroy()
    {
        if (isDoomed || IsGone) return;
        isDoomed = true;
        GameLoop.Destroy(this);
    }

    public override string ToString() => sceneObject is null ? GetType().Name : Path;

    /// <summary>Once, inside the call that first activates or makes the object.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Once, after everything around has been created and before the first step.</summary>
    protected virtual void OnStarted() { }

    protected virtual void OnFrame() { }

    /// <summary>After everybody's frame step, the routines and the animation; before drawing.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnPhysicsStep() { }

    /// <summary>The object's place in the world changed, or may have. Only remember that it did: this can come many times a frame.</summary>
    protected internal virtual void OnMoved() { }

    /// <summary>
    /// A collider began to touch one on this object, or on a part of its body, and at least one of the two is a trigger.
    /// Enter and exit come to disabled components too, so that whoever keeps a list can rely on it.
    /// </summary>
    protected virtual void OnContactEnter(Collider other) { }

    /// <summary>In each later physics step while the contact lasts and the component is enabled.</summary>
    protected virtual void OnContactStay(Collider other) { }

    /// <summary>The contact ended: one of them moved away, was switched off or hidden, or is being destroyed.</summary>
    protected virtual void OnContactExit(Collider other) { }

    protected virtual void OnDisabled() { }

    /// <summary>The last moment: neighbours can still be read, and children handed on.</summary>
    protected virtual void OnDestroyed() { }

    internal void AttachTo(SceneObject owner) => sceneObject = owner;

    internal void Create()
    {
        if (IsCreated || IsGone || isDoomed) return;
        IsCreated = true;
        GameLoop.Register(this);
        try { OnCreated(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    /// <summary>Brings the running state in line with the switches, and tells the component when it changes.</summary>
    internal void UpdateRunning()
    {
        var shouldRun = IsCreated && IsActiveAndEnabled;
        if (shouldRun == IsRunning) return;
        IsRunning = shouldRun;
        Scenes.Revision++;
        try
        {
            if (shouldRun) OnEnabled();
            else OnDisabled();
        }
        catch (Exception failure) { Log.Failure(Path, failure); }
        if (!IsRunning) LetGo();
        if (IsRunning && !IsStarted) GameLoop.StartLater(this);
    }

    internal void Start()
    {
        if (IsStarted || !IsRunning) return;
        IsStarted = true;
        try { OnStarted(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void TakeFrame()
    {
        try { OnFrame(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void TakeLateFrame()
    {
        try { OnLateFrame(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void TakePhysicsStep()
    {
        try { OnPhysicsStep(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void TellContact(Collider other, ContactMoment moment)
    {
        if (!IsCreated || IsGone) return;
        try
        {
            if (moment == ContactMoment.Enter) OnContactEnter(other);
            else if (moment == ContactMoment.Exit) OnContactExit(other);
            else if (IsRunning) OnContactStay(other);
        }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void Forget(Routine routine) => routines?.Remove(routine);

    /// <summary>Remembers what it holds, so as to let go of it when it is disabled.</summary>
    internal void Keep(Holds held)
    {
        holds ??= [];
        if (!holds.Contains(held)) holds.Add(held);
    }

    /// <summary>Disabled, then destroyed. It can still be read until everything that goes with it has had its say.</summary>
    internal void SayGoodbye()
    {
        if (IsRunning)
        {
            IsRunning = false;
            Scenes.Revision++;
            try { OnDisabled(); }
            catch (Exception failure) { Log.Failure(Path, failure); }
        }
        LetGo();
        if (!IsCreated || isLeaving) return;
        isLeaving = true;
        try { OnDestroyed(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    private void LetGo()
    {
        for (var i = holds?.Count - 1 ?? -1; i >= 0; i--) holds![i].Remove(this);
    }

    internal void Vanish()
    {
        IsGone = true;
        StopAllRoutines();
    }
}
