using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Dolls;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Plays one controller on one animator.</summary>
internal sealed class Runner(Animator animator, Controller controller)
{
    private const float Hair = 1e-4f; // seconds; the sum of all frame times is slightly less than the times written in clips
    private const float PicturesChangeAt = 0.3f; // of the way from one pose to the next

    private readonly List<Reading> readings = [];
    private readonly List<Part?> targets = []; // the parts of the state's tracks, followed by those of its picture tracks
    private State state = controller.States[0];
    private float time;
    private float length;
    private float sinceEntered;
    private int round;
    private int callsMade;
    private bool hasStarted;
    private (string? Trigger, long Frame) led; // the trigger that led into the present state

    /// <summary>The pose whose pictures show now.</summary>
    public Pose Pose { get; private set; } = Pose.None;

    public State State => state;

    /// <summary>Whether nothing changes any more until a trigger comes.</summary>
    public bool IsResting => state.ComesToRest && time >= length && sinceEntered >= state.Fade;

    /// <summary>The time within the clip as it was written. A clip with a random length is stretched.</summary>
    public float ClipTime => length > 0 ? time * (state.Length / length) : time;

    /// <summary>
    /// Whether it still plays a state to which a trigger led in the given frame or later. An endless clip counts as ended after one round.
    /// </summary>
    public bool IsPlaying(string trigger, long since) =>
        led.Trigger == trigger && led.Frame >= since && time < length - Hair && (state.Rounds != State.Forever || round == 1);

    /// <summary>Starts anew with the first state. An endless clip begins at a random time, so that no two objects are in step.</summary>
    public void Start()
    {
        readings.Clear();
        hasStarted = false;
        Enter(controller.States[0]);
        hasStarted = true;
        if (state.Rounds == State.Forever) time = Chance.Dice.NextSingle() * length;
    }

    /// <summary>Applies the triggers to which the controller reacts, then moves on in time.</summary>
    public void Step(float seconds, List<string> triggers, List<string> used)
    {
        foreach (var trigger in triggers)
        {
            if (controller.Lead(state, trigger) is not { } leads) continue;
            used.Add(trigger);
            if (leads.Length == 0) continue;
            Enter(OneOf(leads));
            led = (trigger, Time.Frame);
            seconds = 0;
        }
        time += seconds;
        sinceEntered += seconds;
        MakeCalls();
        while (length > 0 && time >= length - Hair && Follow(time - length)) MakeCalls();
    }

    /// <summary>Adds the state's present values to the postures of the parts.</summary>
    public void Lay()
    {
        Sample();
        var melting = state.Fade > 0 ? 1 - Soft(sinceEntered / state.Fade) : 0;
        if (melting == 0) readings.RemoveAll(static reading => !reading.IsPlayed);
        var now = CollectionsMarshal.AsSpan(readings);
        foreach (ref var reading in now)
        {
            reading.Shown = reading.Played + reading.Left * melting;
            if (reading.Channel == Channel.Keep) reading.Part.Posture.Keep(reading.Shown.X);
        }
        foreach (ref var reading in now) reading.Part.Posture.Add(reading.Channel, reading.Shown);
        for (var i = 0; i < state.Pictures.Length; i++)
            if (targets[state.Tracks.Length + i] is { } part && state.Pictures[i].At(ClipTime) is { } picture) part.Picture = picture;
    }

    /// <summary>Returns a value from 0 to 1 that begins and ends softly.</summary>
    private static float Soft(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return share * share * (3 - 2 * share);
    }

    private static State OneOf(State[] states) => states.Length == 1 ? states[0] : states[Chance.Dice.Next(states.Length)];

    /// <summary>Begins the next round, or the state that follows. Returns false if there is neither.</summary>
    private bool Follow(float over)
    {
        if (round < state.Rounds)
        {
            round++;
            Begin(over);
            return true;
        }
        if (state.Then.Length == 0) return false;
        Enter(OneOf(state.Then), over);
        return true;
    }

    private void Enter(State next, float over = 0)
    {
        state = next;
        led = default;
        Pose = Pose.None;
        round = 1;
        sinceEntered = over;
        Begin(over);
        targets.Clear();
        foreach (var track in state.Tracks) targets.Add(animator.FindPart(track.Part));
        foreach (var pictures in state.Pictures) targets.Add(animator.FindPart(pictures.Part));
        if (state.Goal is not null) animator.SetGoal(state.Goal);
        Sample();
        foreach (ref var reading in CollectionsMarshal.AsSpan(readings))
        {
            reading.Left = hasStarted ? reading.Shown - reading.Played : default;
            if (reading.Channel == Channel.Turn) reading.Left.X = MathF.IEEERemainder(reading.Left.X, 360); // the short way round
        }
        if (state.Fade == 0) animator.StopSwinging();
    }

    private void Begin(float at)
    {
        time = at;
        callsMade = 0;
        length = state.Longest > state.Length ? state.Length + (state.Longest - state.Length) * Chance.Dice.NextSingle() : state.Length;
    }

    private void MakeCalls()
    {
        while (callsMade < state.Calls.Length && state.Calls[callsMade].Time <= ClipTime + Hair)
            Animators.Call(animator, state.Calls[callsMade++].Call);
    }

    /// <summary>Reads all curves and poses at the present time.</summary>
    private void Sample()
    {
        foreach (ref var reading in CollectionsMarshal.AsSpan(readings))
            (reading.Played, reading.IsPlayed) = (Posture.Rest(reading.Channel), false);
        var at = ClipTime;
        SamplePose(at);
        for (var i = 0; i < state.Tracks.Length; i++)
        {
            if (targets[i] is not { } part) continue;
            var track = state.Tracks[i];
            var value = track.Curve.At(at);
            if (track.Channel == Channel.Trail) (part.SwingRate, value.Y) = (value.Y, 0);
            Play(part, track.Channel, value);
        }
    }

    private void SamplePose(float at)
    {
        var keys = state.Poses;
        if (keys.Length == 0) return;
        var i = keys.Length - 1;
        while (i > 0 && keys[i].Time > at) i--;
        var (from, to) = (keys[i], keys[Math.Min(i + 1, keys.Length - 1)]);
        var share = to.Time > from.Time ? Soft((at - from.Time) / (to.Time - from.Time)) : 0;
        PlayPose(from.Pose, 1 - share);
        if (share > 0) PlayPose(to.Pose, share);
        Pose = animator.FindPose(share > PicturesChangeAt ? to.Pose : from.Pose);
    }

    private void PlayPose(string? name, float share)
    {
        foreach (var (limb, channel, value) in animator.FindPose(name).Moves) Play(animator.Limb(limb), channel, value * share);
    }

    private void Play(Part part, Channel channel, Vector2 value)
    {
        ref var reading = ref Find(part, channel);
        reading.Played = reading.IsPlayed ? reading.Played + value : value;
        reading.IsPlayed = true;
    }

    private ref Reading Find(Part part, Channel channel)
    {
        var all = CollectionsMarshal.AsSpan(readings);
        for (var i = 0; i < all.Length; i++)
            if (all[i].Part == part && all[i].Channel == channel) return ref all[i];
        readings.Add(new Reading(part, channel));
        return ref CollectionsMarshal.AsSpan(readings)[^1];
    }

    /// <summary>The value of one channel of one part, as this controller plays it.</summary>
    private struct Reading(Part part, Channel channel)
    {
        public readonly Part Part = part;
        public readonly Channel Channel = channel;

        /// <summary>The value in the present state; the value at rest if the state doesn't change the channel.</summary>
        public Vector2 Played;

        public bool IsPlayed;

        /// <summary>The difference to what was shown before the present state. It fades out.</summary>
        public Vector2 Left;

        /// <summary>The sum of both as it was last shown.</summary>
        public Vector2 Shown = Posture.Rest(channel);
    }
}
