using Engine;
using Engine.Objects;
using Engine.Physics;
using Game.App.Touch;

namespace Game.PlaceTutorials.Quests;

/// <summary>The task to tap this object. It can't be touched before the task is asked for.</summary>
public sealed class TapQuestTask : QuestTask, ITouchTarget
{
    [Setup] private ColliderSource colliderSource;
    [Setup] private Collider? collider2d;

    private InputHandler? inputHandler;
    private Tappable? tappable;

    public enum ColliderSource { Self, External }

    public bool IsColliderExternal => colliderSource == ColliderSource.External;

    protected override void OnCreated()
    {
        if (!IsColliderExternal) collider2d = Get<Collider>();
        if (collider2d is null)
        {
            Log.Error(IsColliderExternal
                ? $"TapQuestTask '{Name}' has no configured external Collider!"
                : $"TapQuestTask '{Name}' has no Collider on self!");
        }
        if (!CanCompleteAnytime) SetColliderEnabled(false);
    }

    /// <summary>Starts listening here, since <see cref="InputHandler"/> may not exist in <see cref="OnCreated"/> yet.</summary>
    protected override void OnStarted()
    {
        inputHandler = InputHandler.Instance;
        tappable = Get<Tappable>();
        Listen(true);
    }

    protected override void OnDestroyed() => Listen(false);

    public override void Instruct()
    {
        base.Instruct();
        if (!CanCompleteAnytime && !HasCompleted) SetColliderEnabled(true);
    }

    public override void ResetTask()
    {
        var canReset = CanReset();
        base.ResetTask();
        if (!canReset) return;
        Listen(true);
        SetColliderEnabled(true);
    }

    private void OnTapEnd()
    {
        if (!CanComplete) return;
        Listen(false);
        if (tappable is null) SetColliderEnabled(false); // otherwise the object still has its own reaction to taps
        Complete(Object);
    }

    /// <summary>Listens to the <see cref="Tappable"/> on this object, if there is one, so that it goes on reacting to taps.</summary>
    private void Listen(bool on)
    {
        if (tappable is not null)
        {
            tappable.OnTapEvent -= OnTapEnd;
            if (on) tappable.OnTapEvent += OnTapEnd;
        }
        else if (on) inputHandler?.OnTapEndEvent.AddListener(Object, OnTapEnd);
        else inputHandler.Alive()?.OnTapEndEvent.RemoveListener(Object);
    }

    private void SetColliderEnabled(bool on) => collider2d.Alive()?.Enabled = on;
}
