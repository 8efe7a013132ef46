using System.Numerics;
using System.Runtime.InteropServices;
using Engine.Dolls;
using Engine.Objects;

namespace Engine.Animation;

/// <summary>Plays one controller on one animator.</summary>
internal sealed class ControllerRunner(Animator animator, Controller controller)
{
    private const float Tolerance = 1e-4f; // seconds; the sum of all frame times is slightly less than the times written in clips
    private const float PicturesChangeAt = 0.3f; // share of the way from one pose to the next

    private readonly List<ChannelBlend> blends = [];
    private readonly List<AnimatedPart?> targets = []; // the parts of the state's tracks, followed by those of its picture tracks
    private State state = controller.States[0];
    private float time;
    private float length;
    private float sinceEntered;
    private int round;
    private int callsMade;
    private bool hasStarted;
    private (string? Trigger, long Frame) enteredBy; // the trigger that led into the present state

    /// <summary>The pose whose pictures show now.</summary>
    public Pose Pose { get; private set; } = Pose.None;

    public State State => state;

    /// <summary>Whether nothing changes any more until a trigger comes.</summary>
    public bool IsResting => state.ComesToRest && time >= length && sinceEntered >= state.FadeDuration;

    /// <summary>The time within the clip as it was written. A clip with a random length is stretched.</summary>
    public float ClipTime => length > 0 ? time * (state.Length / length) : time;

    /// <summary>
    /// Whether it still plays a state to which a trigger led in the given frame or later. An endless clip counts as ended after one round.
    /// </summary>
    public bool IsPlaying(string trigger, long since) =>
        enteredBy.Trigger == trigger && enteredBy.Frame >= since
        && time < length - Tolerance && (state.Rounds != State.Forever || round == 1);

    /// <summary>Starts anew with the first state. An endless clip begins at a random time, so that no two objects are in step.</summary>
    public void Start()
    {
        blends.Clear();
        hasStarted = false;
        Enter(controller.States[0]);
        hasStarted = true;
        if (state.Rounds == State.Forever) time = GameRandom.Shared.NextSingle() * length;
    }

    /// <summary>Applies the triggers to which the controller reacts, then moves on in time.</summary>
    public void Step(float seconds, List<string> triggers, List<string> used)
    {
        foreach (var trigger in triggers)
        {
            if (controller.FindTargets(state, trigger) is not { } nextStates) continue;
            used.Add(trigger);
            if (nextStates.Length == 0) continue;
            Enter(ChooseRandom(nextStates));
            enteredBy = (trigger, Time.Frame);
            seconds = 0;
        }
        time += seconds;
        sinceEntered += seconds;
        MakeCalls();
        while (length > 0 && time >= length - Tolerance && TryContinue(time - length)) MakeCalls();
    }

    /// <summary>Adds the state's present values to the postures of the parts.</summary>
    public void Apply()
    {
        Sample();
        var remainderShare = state.FadeDuration > 0 ? 1 - SmoothStep(sinceEntered / state.FadeDuration) : 0;
        if (remainderShare == 0) blends.RemoveAll(static blend => !blend.IsPlayed);
        var span = CollectionsMarshal.AsSpan(blends);
        foreach (ref var blend in span)
        {
            blend.Current = blend.Target + blend.Remainder * remainderShare;
            if (blend.Channel == Channel.Keep) blend.Part.Values.Keep(blend.Current.X);
        }
        foreach (ref var blend in span) blend.Part.Values.Add(blend.Channel, blend.Current);
        for (var i = 0; i < state.Pictures.Length; i++)
        {
            if (targets[state.Tracks.Length + i] is { } part && state.Pictures[i].FindPicture(ClipTime) is { } picture)
                part.Picture = picture;
        }
    }

    /// <summary>Returns a value from 0 to 1 that begins and ends softly.</summary>
    private static float SmoothStep(float share)
    {
        share = Math.Clamp(share, 0, 1);
        return share * share * (3 - 2 * share);
    }

    private static State ChooseRandom(State[] states) => states.Length == 1 ? states[0] : states[GameRandom.Shared.Next(states.Length)];

    /// <summary>Begins the next round, or the state that follows. Returns false if there is neither.</summary>
    private bool TryContinue(float overshoot)
    {
        if (round < state.Rounds)
        {
            round++;
            Begin(overshoot);
            return true;
        }
        if (state.Then.Length == 0) return false;
        Enter(ChooseRandom(state.Then), overshoot);
        return true;
    }

    private void Enter(State next, float overshoot = 0)
    {
        state = next;
        enteredBy = default;
        Pose = Pose.None;
        round = 1;
        sinceEntered = overshoot;
        Begin(overshoot);
        targets.Clear();
        foreach (var track in state.Tracks) targets.Add(animator.FindPart(track.Part));
        foreach (var pictures in state.Pictures) targets.Add(animator.FindPart(pictures.Part));
        if (state.Goal is not null) animator.SetGoal(state.Goal);
        Sample();
        foreach (ref var blend in CollectionsMarshal.AsSpan(blends))
        {
            blend.Remainder = hasStarted ? blend.Current - blend.Target : default;
            if (blend.Channel == Channel.Turn) blend.Remainder.X = MathF.IEEERemainder(blend.Remainder.X, 360); // the short way round
        }
        if (state.FadeDuration == 0) animator.StopSwinging();
    }

    private void Begin(float at)
    {
        time = at;
        callsMade = 0;
        length = state.Length;
        if (state.MaxLength > length) length += (state.MaxLength - length) * GameRandom.Shared.NextSingle();
    }

    private void MakeCalls()
    {
        while (callsMade < state.Calls.Length && state.Calls[callsMade].Time <= ClipTime + Tolerance)
            Animators.QueueCall(animator, state.Calls[callsMade++].Call);
    }

    /// <summary>Reads all curves and poses at the present time.</summary>
    private void Sample()
    {
        foreach (ref var blend in CollectionsMarshal.AsSpan(blends))
        {
            blend.Target = ChannelValues.NeutralValue(blend.Channel);
            blend.IsPlayed = false;
        }
        var at = ClipTime;
        SamplePose(at);
        for (var i = 0; i < state.Tracks.Length; i++)
        {
            if (targets[i] is not { } part) continue;
            var track = state.Tracks[i];
            var value = track.Curve.Evaluate(at);
            if (track.Channel == Channel.Trail)
            {
                part.SwingRate = value.Y;
                value.Y = 0;
            }
            Play(part, track.Channel, value);
        }
    }

    private void SamplePose(float at)
    {
        var keys = state.Poses;
        if (keys.Length == 0) return;
        var i = keys.Length - 1;
        while (i > 0 && keys[i].Time > at) i--;
        var from = keys[i];
        var to = keys[Math.Min(i + 1, keys.Length - 1)];
        var share = to.Time > from.Time ? SmoothStep((at - from.Time) / (to.Time - from.Time)) : 0;
        PlayPose(from.Pose, 1 - share);
        if (share > 0) PlayPose(to.Pose, share);
        Pose = animator.FindPose(share > PicturesChangeAt ? to.Pose : from.Pose);
    }

    private void PlayPose(string? name, float share)
    {
        foreach (var (limb, channel, value) in animator.FindPose(name).Moves) Play(animator.GetLimb(limb), channel, value * share);
    }

    private void Play(AnimatedPart part, Channel channel, Vector2 value)
    {
        ref var blend = ref Find(part, channel);
        blend.Target = blend.IsPlayed ? blend.Target + value : value;
        blend.IsPlayed = true;
    }

    private ref ChannelBlend Find(AnimatedPart part, Channel channel)
    {
        var all = CollectionsMarshal.AsSpan(blends);
        for (var i = 0; i < all.Length; i++)
            if (all[i].Part == part && all[i].Channel == channel) return ref all[i];
        blends.Add(new ChannelBlend(part, channel));
        return ref CollectionsMarshal.AsSpan(blends)[^1];
    }

    /// <summary>The value of one channel of one part, as this controller plays it.</summary>
    private struct ChannelBlend(AnimatedPart part, Channel channel)
    {
        public readonly AnimatedPart Part = part;
        public readonly Channel Channel = channel;

        /// <summary>The value in the present state; the value at rest if the state doesn't change the channel.</summary>
        public Vector2 Target;

        public bool IsPlayed;

        /// <summary>The difference to what was shown before the present state. It fades out.</summary>
        public Vector2 Remainder;

        /// <summary>The sum of both as it was last shown.</summary>
        public Vector2 Current = ChannelValues.NeutralValue(channel);
    }
}
