using Engine.Animation;
using Engine.Drawing;
using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Covers the screen while scenes change.</summary>
public sealed class LoadingScreen : Component
{
    private const string TriggerStart = "Start";
    private const string TriggerLoop = "Loop";
    private const string TriggerEnd = "End";
    private const float PictureLoadTimeout = 3; // seconds

    private static int shownCount;

    [Setup] private bool startOnWake;
    [Setup] private bool skipStartAnimation;

    private Animator? animator;
    private Routine? animationRoutine;

    /// <summary>Raised when the loading screen covers everything.</summary>
    public event Action? OnShowEvent;

    /// <summary>Raised when the loading screen is hidden.</summary>
    public event Action? OnHiddenEvent;

    /// <summary>Whether any loading screen is visible, even if only partly.</summary>
    public static bool IsAnyShown => shownCount > 0;

    /// <summary>Places that are still being built. While there are any, <see cref="TryHideAll"/> doesn't hide the loading screen.</summary>
    public HoldCounter Holds { get; } = new();

    /// <summary>Whether everything is covered. True as soon as the object is activated, but false while the start animation runs.</summary>
    public bool IsCoveringScreen { get; private set; }

    protected override void OnCreated()
    {
        animator = Get<Animator>();
        if (startOnWake) StartAnimation();
    }

    protected override void OnEnabled()
    {
        shownCount++;
        IsCoveringScreen = true;
    }

    protected override void OnDisabled()
    {
        shownCount--;
        IsCoveringScreen = false;
    }

    [Operation]
    public void StartAnimation()
    {
        Object.Active = true;
        IsCoveringScreen = skipStartAnimation;
        StopRoutine(animationRoutine);
        if (skipStartAnimation)
        {
            animator?.SetTrigger(TriggerLoop);
            OnShowEvent.Raise();
        }
        else animationRoutine = StartRoutine(CoverScreen());
    }

    /// <summary>Called by the animation clip when everything is covered.</summary>
    [Operation]
    public void OnShow()
    {
        IsCoveringScreen = true;
        OnShowEvent.Raise();
    }

    [Operation]
    public void AnimateHide()
    {
        StopRoutine(animationRoutine);
        if (Object.IsActive) animationRoutine = StartRoutine(UncoverScreen());
    }

    /// <summary>Called by the animation clip when nothing is covered any more.</summary>
    [Operation]
    public void ActuallyHide()
    {
        Object.Active = false;
        OnHiddenEvent.Raise();
    }

    /// <summary>Hides all loading screens, because the scene that they were shown for couldn't be loaded.</summary>
    /// <returns>False if one has to stay, because a place is still being built.</returns>
    internal static bool TryHideAll()
    {
        var loadingScreens = Scenes.All<LoadingScreen>();
        foreach (var loadingScreen in loadingScreens)
            if (!loadingScreen.Holds.Any) loadingScreen.AnimateHide();
        return !loadingScreens.Exists(static loadingScreen => loadingScreen.Holds.Any);
    }

    /// <summary>
    /// Plays the start animation, whose clip calls <see cref="OnShow"/>.
    /// Without a clip it is called here, since the next scene waits for it.
    /// </summary>
    private IEnumerator<Wait> CoverScreen()
    {
        yield return animator.Play(TriggerStart);
        if (!IsCoveringScreen) OnShow();
    }

    /// <summary>
    /// Plays the end animation. Waits a few seconds at most until all visible pictures are loaded, so that no character lacks its face.
    /// </summary>
    private IEnumerator<Wait> UncoverScreen()
    {
        var deadline = Time.Real + PictureLoadTimeout;
        yield return Wait.While(() => Renderer.HasMissingPictures && Time.Real < deadline);
        IsCoveringScreen = false;
        yield return animator.Play(TriggerEnd);
        ActuallyHide();
    }
}
