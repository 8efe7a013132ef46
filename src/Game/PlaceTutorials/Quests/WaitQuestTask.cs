/*
 * Settles the waiting time once at creation, from the configured value or the length of a clip.
 * Instruct then starts a routine that completes the task when this time is over.
 */
using Engine;
using Engine.Audio;
using Engine.Objects;

namespace Game.PlaceTutorials.Quests;

/// <summary>A task that completes itself after some time, an animation or a sound.</summary>
public sealed class WaitQuestTask : QuestTask
{
    [Setup] private Type waitFor;
    [Setup] private float waitTime;
    [Setup] private AnimationClip? animationClip;
    [Setup] private Sound? audioClip;

    public enum Type { None, Time, Animation, Audio }

    public bool IsWaiting => IsInProgress;

    public bool IsTimeType => waitFor == Type.Time;

    public bool IsAnimationType => waitFor == Type.Animation;

    public bool IsAudioType => waitFor == Type.Audio;

    protected override void OnCreated()
    {
        if (waitFor == Type.None) waitTime = 0;
        if (IsAnimationType) SetWaitTime(animationClip?.Length, "Animation");
        if (IsAudioType) SetWaitTime(audioClip?.Duration, "Audio");
    }

    public override void Instruct()
    {
        base.Instruct();
        // False if the task was completed before, because the base method then leaves the state
        // alone and no new wait may start.
        if (IsWaiting) StartRoutine(CompleteLater());
    }

    private void SetWaitTime(float? length, string kind)
    {
        if (length is null) Log.Error($"WaitQuestTask '{Name}' has no {kind} Clip!");
        // Without a clip the configured time stays in use, so the task still completes.
        waitTime = length ?? waitTime;
    }

    private IEnumerator<Wait> CompleteLater()
    {
        yield return Wait.Seconds(waitTime);
        Complete(Object);
    }
}
