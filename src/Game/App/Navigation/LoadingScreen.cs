using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>The curtain that covers a change of scene.</summary>
public sealed class LoadingScreen : Component
{
    private const string TriggerStart = "Start";
    private const string TriggerLoop = "Loop";
    private const string TriggerEnd = "End";
    private const float Patience = 3; // seconds

    private static int shown;

    [Setup] private bool startOnWake;
    [Setup] private bool skipStartAnimation;

    private Animator? animator;
    private Routine? moving;

    /// <summary>The curtain is closed.</summary>
    public event Action? OnShowEvent;

    /// <summary>The curtain is gone.</summary>
    public event Action? OnHiddenEvent;

    /// <summary>A curtain covers the screen, or part of it.</summary>
    public static bool IsAnyShown => shown > 0;

    /// <summary>Places that are still being built behind it. They open it when that is done, and nobody else may.</summary>
    public Holds Holds { get; } = new();

    /// <summary>Nothing can be seen behind it. It is closed as soon as it is switched on, unless it closes for all to see.</summary>
    public bool IsClosed { get; private set; }

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        if (startOnWake) StartAnimation();
    }

    protected override void OnEnabled()
    {
        shown++;
        IsClosed = true;
    }

    protected override void OnDisabled()
    {
        shown--;
        IsClosed = false;
    }

    [Operation]
    public void StartAnimation()
    {
        Object.Active = true;
        IsClosed = skipStartAnimation;
        StopRoutine(moving);
        if (skipStartAnimation)
        {
            animator?.SetTrigger(TriggerLoop);
            OnShowEvent.Raise();
        }
        else moving = StartRoutine(Close());
    }

    /// <summary>The end of the clip that closes it.</summary>
    [Operation]
    public void OnShow()
    {
        IsClosed = true;
        OnShowEvent.Raise();
    }

    [Operation]
    public void AnimateHide()
    {
        StopRoutine(moving);
        if (Object.IsActive) moving = StartRoutine(Open());
    }

    /// <summary>The end of the clip that opens it.</summary>
    [Operation]
    public void ActuallyHide()
    {
        Object.Active = false;
        OnHiddenEvent.Raise();
    }

    /// <summary>Opens every curtain that is closed: nothing comes behind it any more.</summary>
    /// <returns>False if one has to stay closed.</returns>
    internal static bool OpenAll()
    {
        var curtains = Scenes.All<LoadingScreen>();
        foreach (var curtain in curtains)
            if (!curtain.Holds.Any) curtain.AnimateHide();
        return !curtains.Exists(static curtain => curtain.Holds.Any);
    }

    /// <summary>The clip says when it is closed. Without one it is closed at once: whoever waits behind it must come in.</summary>
    private IEnumerator<Wait> Close()
    {
        yield return animator.Play(TriggerStart);
        if (!IsClosed) OnShow();
    }

    /// <summary>Nobody should see a mother without a face: it waits for the pictures behind it, but not for long.</summary>
    private IEnumerator<Wait> Open()
    {
        var latest = Time.Real + Patience;
        yield return Wait.While(() => Renderer.LacksPictures && Time.Real < latest);
        IsClosed = false;
        yield return animator.Play(TriggerEnd);
        ActuallyHide();
    }
}
