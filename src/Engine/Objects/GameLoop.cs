using Engine.Animation;
using Engine.Audio;
using Engine.Input;
using Engine.Interface;
using Engine.Physics;

namespace Engine.Objects;

/// <summary>
/// Runs the frames. The order is: finished loads, input, physics steps with their contacts and routines, frame steps, routines,
/// animation, late steps, drawing, destruction, scene changes.
/// </summary>
public static class GameLoop
{
    private const float MaxFrameTime = 0.25f;
    private const float Tolerance = 1e-5f;

    // The components with each kind of step, sorted by frame order, then by creation.
    // New components are added between two passes, destroyed ones are removed at the end of the frame.
    private static readonly List<Component> frameSteps = [];
    private static readonly List<Component> lateSteps = [];
    private static readonly List<Component> physicsSteps = [];

    private static readonly List<Component> newComponents = [];
    private static readonly List<Component> componentsToStart = [];
    private static readonly List<Routine> routines = [];
    private static readonly List<IDestroyable> toDestroy = [];
    private static float pendingPhysicsTime; // game time that no physics step has covered yet
    private static bool hasDestroyed;

    /// <summary>Draws the scene. Set by the window; null in a game without one.</summary>
    public static Action? Drawing { get; set; }

    /// <summary>Whether the frame has been drawn, and its last steps are running.</summary>
    internal static bool IsEndingFrame { get; private set; }

    /// <summary>Runs one frame.</summary>
    /// <param name="seconds">Real time since the last frame. After a long pause, time advances by only one ordinary frame.</param>
    public static void RunFrame(float seconds)
    {
        BeginFrame(seconds is > 0 and <= MaxFrameTime ? seconds : 1f / Time.FrameRate);
        RunPhysics();
        StartPending();
        PointerEvents.Process();
        RunFrameSteps();
        ResumeRoutines(static routine => routine.WaitsFor is not (WaitKind.Step or WaitKind.EndOfFrame));
        Animators.Advance();
        RunLateSteps();
        Animators.ApplyChanges();
        Mixer.Advance();
        Canvas.FollowCamera();
        Drawing?.Invoke();
        EndFrame();
    }

    /// <summary>Registers the components created since the last call, and starts those that are due.</summary>
    internal static void StartPending()
    {
        foreach (var component in newComponents)
            if (!component.IsDestroyed) AddSteps(component);
        newComponents.Clear();
        for (var i = 0; i < componentsToStart.Count; i++) componentsToStart[i].Start();
        componentsToStart.Clear();
    }

    /// <summary>Destroys everything marked for it, including what is marked meanwhile.</summary>
    internal static void DestroyMarked()
    {
        for (var i = 0; i < toDestroy.Count; i++)
        {
            if (toDestroy[i].IsDestroyed) continue;
            if (toDestroy[i] is SceneObject thing)
            {
                Contacts.End(thing);
                thing.DestroyNow();
            }
            else if (toDestroy[i] is Component component)
            {
                if (component is Collider collider) Contacts.End(collider);
                component.Object.Remove(component);
            }
            hasDestroyed = true;
        }
        toDestroy.Clear();
    }

    internal static void Register(Component component)
    {
        if (component.Type.Steps != ComponentSteps.None) newComponents.Add(component);
    }

    internal static void StartLater(Component component) => componentsToStart.Add(component);

    internal static void Add(Routine routine) => routines.Add(routine);

    internal static void Destroy(IDestroyable thing) => toDestroy.Add(thing);

    private static void BeginFrame(float seconds)
    {
        Time.Frame++;
        Time.RealDelta = seconds;
        Time.Delta = seconds * Time.Scale;
        Time.Now += Time.Delta;
        Loads.Deliver();
        Pointer.BeginFrame();
    }

    private static void RunPhysics()
    {
        pendingPhysicsTime += Time.Delta;
        while (pendingPhysicsTime >= Time.Step - Tolerance)
        {
            pendingPhysicsTime = Math.Max(0, pendingPhysicsTime - Time.Step);
            Time.StepCount++;
            StartPending();
            for (int i = 0, count = physicsSteps.Count; i < count; i++)
                if (physicsSteps[i] is { IsRunning: true, IsStarted: true } component) component.RunPhysicsStep();
            StartPending(); // a component is started before its first contact
            Contacts.Step();
            ResumeRoutines(static routine => routine.WaitsFor == WaitKind.Step);
        }
    }

    private static void RunFrameSteps()
    {
        for (int i = 0, count = frameSteps.Count; i < count; i++)
            if (frameSteps[i] is { IsRunning: true, IsStarted: true } component) component.RunFrame();
    }

    private static void RunLateSteps()
    {
        StartPending();
        for (int i = 0, count = lateSteps.Count; i < count; i++)
            if (lateSteps[i] is { IsRunning: true, IsStarted: true } component) component.RunLateFrame();
    }

    private static void EndFrame()
    {
        IsEndingFrame = true;
        ResumeRoutines(static routine => routine.WaitsFor == WaitKind.EndOfFrame);
        DestroyMarked();
        Scenes.ChangeIfReady();
        if (hasDestroyed) RemoveDestroyed();
        IsEndingFrame = false;
    }

    /// <summary>Resumes the routines that are due in this phase. Repeats when one has ended, since others may wait for it.</summary>
    private static void ResumeRoutines(Func<Routine, bool> isOfThisPhase)
    {
        bool hasOneEnded;
        do
        {
            hasOneEnded = false;
            for (int i = 0, count = routines.Count; i < count; i++)
            {
                var routine = routines[i];
                if (routine.IsDone || !isOfThisPhase(routine) || !routine.IsDue()) continue;
                routine.Run();
                hasOneEnded |= routine.IsDone;
            }
        }
        while (hasOneEnded);
        routines.RemoveAll(static routine =>
        {
            if (routine.IsDone) routine.Owner.RemoveRoutine(routine);
            return routine.IsDone;
        });
    }

    private static void AddSteps(Component component)
    {
        var steps = component.Type.Steps;
        if ((steps & ComponentSteps.Frame) != 0) Insert(frameSteps, component);
        if ((steps & ComponentSteps.LateFrame) != 0) Insert(lateSteps, component);
        if ((steps & ComponentSteps.PhysicsStep) != 0) Insert(physicsSteps, component);
    }

    private static void Insert(List<Component> steps, Component component)
    {
        var order = component.Type.Order;
        var at = steps.Count;
        while (at > 0 && steps[at - 1].Type.Order > order) at--;
        steps.Insert(at, component);
    }

    private static void RemoveDestroyed()
    {
        frameSteps.RemoveAll(static component => component.IsDestroyed);
        lateSteps.RemoveAll(static component => component.IsDestroyed);
        physicsSteps.RemoveAll(static component => component.IsDestroyed);
        hasDestroyed = false;
    }
}
