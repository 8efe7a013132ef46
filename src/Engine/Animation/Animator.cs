using System.Numerics;
using Engine.Content;
using Engine.Dolls;
using Engine.Drawing;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Plays one or more controllers on an object at the same time. Triggers and flags lead them from state to state.</summary>
public sealed class Animator : Component, IContentChecked
{
    private static readonly Vector2 MaxExtent = new(5); // world units; no animated object is larger

    [Setup] private List<Controller> controllers = [];
    [Setup] private bool pausesOffScreen;

    private readonly List<ControllerRunner> runners = [];
    private readonly List<AnimatedPart> parts = []; // each after the parts above it in the tree
    private readonly List<string> triggers = [];
    private readonly List<string> usedTriggers = [];
    private readonly Dictionary<Node, Interaction> calls = new(ReferenceEqualityComparer.Instance);
    private readonly Dictionary<string, bool> flags = [];
    private Doll? doll;
    private SceneObject? goal;
    private bool isIdle; // nothing changes until another trigger is set

    /// <summary>The controllers in the order in which they are applied. Setting them starts all of them anew.</summary>
    public IReadOnlyList<Controller> Controllers
    {
        get => controllers;
        set
        {
            controllers = [.. value];
            if (IsRunning) Restart();
        }
    }

    /// <summary>Whether the animator stops while the camera doesn't show it. Triggers stay set until it goes on.</summary>
    public bool PausesOffScreen { get => pausesOffScreen; set => pausesOffScreen = value; }

    /// <summary>The names of all triggers and flags of its controllers, in their order.</summary>
    public IReadOnlyList<string> Parameters => [.. controllers.SelectMany(static controller => controller.Triggers).Distinct()];

    /// <summary>Whether one of its controllers is in a state of this name.</summary>
    public bool IsIn(string state)
    {
        foreach (var runner in runners)
            if (runner.State.Name == state) return true;
        return false;
    }

    /// <summary>Whether one of its controllers has a state of this name.</summary>
    public bool HasState(string name) => controllers.Exists(controller => controller.States.Any(state => state.Name == name));

    /// <summary>Whether one of its controllers reacts to this trigger or flag.</summary>
    public bool HasTrigger(string name)
    {
        foreach (var controller in controllers)
            if (controller.ReactsTo(name)) return true;
        return false;
    }

    /// <summary>
    /// Sets a trigger, which stays set until a controller uses it or it is reset.
    /// Does nothing if no controller knows the trigger or the animator is hidden.
    /// </summary>
    [Operation]
    public void SetTrigger(string name)
    {
        if (!IsActiveAndEnabled || !HasTrigger(name)) return;
        triggers.Remove(name); // the trigger that was set last is applied last
        triggers.Add(name);
        HasNewTriggers = true;
        isIdle = false;
    }

    [Operation]
    public void ResetTrigger(string name) => triggers.Remove(name);

    /// <summary>Sets a flag. A change acts like a trigger. The flag keeps its value while the animator is hidden.</summary>
    [Operation]
    public void SetFlag(string name, bool value)
    {
        if (GetFlag(name) == value) return;
        flags[name] = value;
        var (now, before) = value ? (name, $"!{name}") : ($"!{name}", name);
        if (!triggers.Remove(before)) SetTrigger(now);
    }

    public bool GetFlag(string name) => flags.GetValueOrDefault(name);

    protected override void OnEnabled()
    {
        doll = Get<Doll>();
        doll?.CreateLimbs();
        foreach (var (name, value) in flags)
            if (value) SetTrigger(name);
        Restart();
        Animators.Add(this);
    }

    protected override void OnDisabled()
    {
        triggers.Clear();
        Animators.Remove(this);
    }

    /// <summary>
    /// Whether a trigger still has to be applied, which happens in the next frame at the latest, or has led to a clip that still plays.
    /// </summary>
    /// <param name="since">The frame in which the trigger was set.</param>
    internal bool IsPlaying(string trigger, long since) =>
        IsActiveAndEnabled
        && ((HasTrigger(trigger) && Time.Frame <= since + 1) || runners.Exists(runner => runner.IsPlaying(trigger, since)));

    /// <summary>Whether a trigger was set since the animator last advanced.</summary>
    internal bool HasNewTriggers { get; private set; }

    internal void Advance(float seconds)
    {
        HasNewTriggers = false;
        var isResting = runners.TrueForAll(static runner => runner.IsResting);
        if (isResting && isIdle) return;
        if (pausesOffScreen && IsOffScreen) return;
        foreach (var runner in runners) runner.Step(seconds, triggers, usedTriggers);
        isIdle = isResting && usedTriggers.Count == 0;
        foreach (var trigger in usedTriggers) triggers.Remove(trigger);
        usedTriggers.Clear();
        Move(seconds);
        isIdle &= parts.TrueForAll(static part => !part.IsSwinging);
    }

    /// <summary>
    /// Resolves the calls and pictures of all clips, which reports unknown triggers and missing pictures. Missing targets aren't reported,
    /// because some objects never play all clips of their controllers.
    /// </summary>
    IEnumerable<string> IContentChecked.FindFaults(bool isInScene)
    {
        foreach (var state in controllers.SelectMany(static controller => controller.States))
        {
            foreach (var call in state.Calls) Calls.Resolve(Object, call.Call, ignoresErrors: true);
            foreach (var pictures in state.Pictures) pictures.FindPictures();
        }
        return [];
    }

    /// <summary>
    /// Returns the part of a name that is nearest below the object, or null. In a path, each name is looked for below the one before it.
    /// </summary>
    internal AnimatedPart? FindPart(string path)
    {
        if (doll?.Find(path) is { } limb) return limb;
        var thing = path.Length == 0 ? Object : FindBelow(path);
        return thing is null ? null : parts.Find(part => part.Object == thing) ?? AddPart(thing);
    }

    internal Pose FindPose(string? name) => doll?.FindPose(name) ?? Pose.None;

    internal AnimatedPart GetLimb(int index) => doll!.Parts[index];

    /// <summary>Sets the object towards which parts move in the channel <see cref="Channel.Go"/>.</summary>
    internal void SetGoal(string path) => goal = FindBelow(path);

    /// <summary>Executes an operation that a clip calls. Its target is remembered as long as it belongs to this object.</summary>
    internal void Call(Node text)
    {
        if (!calls.TryGetValue(text, out var call) || call.Target is not Component { IsDestroyed: false, Object: var thing }
            || !thing.IsBelow(Object))
        {
            var preview = FindAbove<ObjectPreview>();
            if (Calls.Resolve(Object, text, ignoresErrors: preview is not null) is not { } found) return;
            // A preview must not call anything outside itself.
            if (preview is not null && !((found.Target as Component)?.Object ?? (SceneObject)found.Target).IsBelow(preview.Object)) return;
            calls[text] = call = found;
        }
        call.Invoke();
    }

    internal void StopSwinging()
    {
        foreach (var part in parts) part.StopSwinging();
    }

    private bool IsOffScreen =>
        Camera.Main is { View: var view }
        && !new Bounds(view.Min - MaxExtent, view.Max + MaxExtent).Contains(new Vector2(Object.Position.X, Object.Position.Y));

    private void Restart()
    {
        parts.RemoveAll(static part => part.Object.IsDestroyed);
        StopSwinging();
        runners.Clear();
        if (doll is null)
        {
            Move(0);
            parts.Clear(); // another animator may move them, too
        }
        else if (parts.Count == 0) parts.AddRange(doll.Parts);
        foreach (var controller in controllers) runners.Add(new ControllerRunner(this, controller));
        foreach (var runner in runners) runner.Start();
        isIdle = false;
        Move(0);
    }

    /// <summary>Combines the values of all controllers and moves the parts.</summary>
    private void Move(float seconds)
    {
        foreach (var part in parts)
        {
            part.Values = ChannelValues.Neutral;
            part.Picture = null;
        }
        doll?.RemoveClipGarments();
        foreach (var runner in runners)
        {
            runner.Apply();
            doll?.Show(runner.Pose, runner.State.Wear, runner.ClipTime);
        }
        doll?.FinishPose(seconds);
        foreach (var part in parts) part.Place(goal, seconds);
    }

    private AnimatedPart AddPart(SceneObject thing)
    {
        var part = new AnimatedPart(thing, parts.FindLast(other => thing.IsBelow(other.Object)));
        var index = parts.FindIndex(other => other.Object.IsBelow(thing));
        parts.Insert(index < 0 ? parts.Count : index, part);
        return part;
    }

    private SceneObject? FindBelow(string path)
    {
        var at = Object;
        foreach (var name in path.Split('/')) at = at is null ? null : FindNearest(at, name);
        return at;
    }

    /// <summary>Searches the tree level by level.</summary>
    private static SceneObject? FindNearest(SceneObject above, string name)
    {
        var waiting = new Queue<SceneObject>([above]);
        while (waiting.TryDequeue(out var thing))
        {
            foreach (var child in thing.Children)
            {
                if (child.Name == name) return child;
                waiting.Enqueue(child);
            }
        }
        return null;
    }
}
