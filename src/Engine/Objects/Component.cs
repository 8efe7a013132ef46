using Engine.Physics;

namespace Engine.Objects;

/// <summary>
/// A behaviour of a scene object. It is created once, then enabled, then started; it receives frame and physics steps
/// while it is enabled and its object is active; and it is disabled before it is destroyed.
/// </summary>
public abstract class Component : IDestroyable
{
    private SceneObject? sceneObject;
    private bool isEnabled = true;
    private bool isDestroyRequested;
    private bool hasCalledOnDestroyed;
    private List<Routine>? routines;
    private List<HoldCounter>? holds;

    /// <summary>The object that the component belongs to, even after the component was destroyed.</summary>
    public SceneObject Object => sceneObject ?? throw new InvalidOperationException($"{GetType().Name} hasn't been added to an object yet");

    public string Name => Object.Name;

    /// <summary>The object's path and the component's name, for log lines.</summary>
    public string Path => $"{sceneObject?.Path}.{GetType().Name}";

    /// <summary>Whether the component itself is switched on. It only runs while its object is active, too.</summary>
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

    /// <summary>Whether the component is enabled and its object is active in a loaded scene.</summary>
    public bool IsActiveAndEnabled => isEnabled && !IsDestroyed && !hasCalledOnDestroyed && sceneObject is { IsActive: true };

    public bool IsDestroyed { get; private set; }

    /// <summary>Whether the component or its object will be destroyed at the end of the frame, or already is.</summary>
    public bool IsBeingDestroyed => isDestroyRequested || sceneObject is { IsBeingDestroyed: true };

    internal bool IsCreated { get; private set; }

    internal bool IsStarted { get; private set; }

    /// <summary>Whether the component is created, enabled and on an active object, and so receives its steps.</summary>
    internal bool IsRunning { get; private set; }

    internal ComponentType Type => field ??= ComponentType.Of(GetType());

    /// <summary>Returns the first component of this type on the same object, or null.</summary>
    public T? Get<T>() where T : class => Object.Get<T>();

    /// <summary>Returns the nearest component of this type on the object or its ancestors, or null.</summary>
    public T? FindAbove<T>() where T : class => Object.FindAbove<T>();

    /// <summary>Starts a routine, which can span several frames. It runs up to its first wait before this method returns.</summary>
    public Routine StartRoutine(IEnumerator<Wait> steps)
    {
        var routine = new Routine(this, steps);
        if (sceneObject is not { IsActive: true } || IsDestroyed)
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

    /// <summary>Removes the component from its object at the end of the frame.</summary>
    public void Destroy()
    {
        if (isDestroyRequested || IsDestroyed) return;
        isDestroyRequested = true;
        GameLoop.Destroy(this);
    }

    public override string ToString() => sceneObject is null ? GetType().Name : Path;

    /// <summary>Called once, within the call that adds the component to an active object or first activates its object.</summary>
    protected virtual void OnCreated() { }

    protected virtual void OnEnabled() { }

    /// <summary>Called once, before the first step, when everything that was created along with the component exists.</summary>
    protected virtual void OnStarted() { }

    protected virtual void OnFrame() { }

    /// <summary>Called once a frame, after all frame steps, routines and animations, and before drawing.</summary>
    protected virtual void OnLateFrame() { }

    protected virtual void OnPhysicsStep() { }

    /// <summary>
    /// Called when the object's position, angle or scale in the world may have changed. Only set a flag here,
    /// since this can happen many times a frame.
    /// </summary>
    protected internal virtual void OnMoved() { }

    /// <summary>
    /// Called when another collider begins to touch one on this object or a part of its body, if at least one of the two is a trigger.
    /// Disabled components receive enter and exit as well, so that lists of contacts stay correct.
    /// </summary>
    protected virtual void OnContactEnter(Collider other) { }

    /// <summary>Called in each later physics step while the contact lasts and the component is enabled.</summary>
    protected virtual void OnContactStay(Collider other) { }

    /// <summary>Called when the contact ends, also because a collider was disabled, hidden or destroyed.</summary>
    protected virtual void OnContactExit(Collider other) { }

    protected virtual void OnDisabled() { }

    /// <summary>Called last. Other components can still be read, and children can still be moved to another parent.</summary>
    protected virtual void OnDestroyed() { }

    internal void AttachTo(SceneObject owner) => sceneObject = owner;

    internal void Create()
    {
        if (IsCreated || IsDestroyed || isDestroyRequested) return;
        IsCreated = true;
        GameLoop.Register(this);
        try { OnCreated(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    /// <summary>Updates <see cref="IsRunning"/> and calls <see cref="OnEnabled"/> or <see cref="OnDisabled"/> if it changed.</summary>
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
        if (!IsRunning) ReleaseHolds();
        if (IsRunning && !IsStarted) GameLoop.StartLater(this);
    }

    internal void Start()
    {
        if (IsStarted || !IsRunning) return;
        IsStarted = true;
        try { OnStarted(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void RunFrame()
    {
        try { OnFrame(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void RunLateFrame()
    {
        try { OnLateFrame(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void RunPhysicsStep()
    {
        try { OnPhysicsStep(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void NotifyContact(Collider other, ContactPhase phase)
    {
        if (!IsCreated || IsDestroyed) return;
        try
        {
            if (phase == ContactPhase.Enter) OnContactEnter(other);
            else if (phase == ContactPhase.Exit) OnContactExit(other);
            else if (IsRunning) OnContactStay(other);
        }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    internal void RemoveRoutine(Routine routine) => routines?.Remove(routine);

    /// <summary>Registers a hold that is released when the component is disabled.</summary>
    internal void AddHold(HoldCounter hold)
    {
        holds ??= [];
        if (!holds.Contains(hold)) holds.Add(hold);
    }

    /// <summary>Disables the component and calls <see cref="OnDestroyed"/>. It stays readable until <see cref="MarkDestroyed"/>.</summary>
    internal void DisableAndNotify()
    {
        if (IsRunning)
        {
            IsRunning = false;
            Scenes.Revision++;
            try { OnDisabled(); }
            catch (Exception failure) { Log.Failure(Path, failure); }
        }
        ReleaseHolds();
        if (!IsCreated || hasCalledOnDestroyed) return;
        hasCalledOnDestroyed = true;
        try { OnDestroyed(); }
        catch (Exception failure) { Log.Failure(Path, failure); }
    }

    private void ReleaseHolds()
    {
        if (holds is null) return;
        for (var i = holds.Count - 1; i >= 0; i--) holds[i].Remove(this);
    }

    internal void MarkDestroyed()
    {
        IsDestroyed = true;
        StopAllRoutines();
    }
}
