/*
 * Shows a loading screen, and a background if one is set, while a routine rewrites the label until
 * StopLoadingUI stops it.
 */
using Engine.Interface;
using Engine.Objects;

namespace Game.GalleryClient;

/// <summary>Shows animated dots while something is loading.</summary>
public sealed class GalleryLoaderUI : Component
{
    [Setup] private SceneObject LoadingScreen = null!;
    [Setup] private Label dottedAnimations = null!;
    [Setup] private float dottedAnimationWaitTime = 0.3f;
    [Setup] private SceneObject? background;

    private Routine? dottedAnimation;

    protected override void OnCreated()
    {
        // A routine is already stored if StartLoadingUI ran before this, and then the screen has
        // to stay visible.
        if (dottedAnimation is null) LoadingScreen.Active = false;
    }

    [Operation]
    public void StartLoadingUI()
    {
        // Without this, a second start would leave two routines writing to the same label.
        StopRoutine(dottedAnimation);
        LoadingScreen.Active = true;
        background?.Active = true;
        dottedAnimation = StartRoutine(CountDots());
    }

    [Operation]
    public void StopLoadingUI()
    {
        StopRoutine(dottedAnimation);
        dottedAnimation = null;
        background?.Active = false;
        LoadingScreen.Active = false;
    }

    private IEnumerator<Wait> CountDots()
    {
        dottedAnimations.Text = "";
        yield return Wait.Frame;
        // Runs through 0, 1, 2, 0, so the label shows one, two, three dots, then one again; the
        // loop never ends by itself.
        for (var dots = 0; ; dots = (dots + 1) % 3)
        {
            dottedAnimations.Text = new string('.', dots + 1);
            yield return Wait.Seconds(dottedAnimationWaitTime);
        }
    }
}
