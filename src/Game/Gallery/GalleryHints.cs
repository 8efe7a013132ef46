using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Guided;

namespace Game.Gallery;

/// <summary>Shows two hints on a page, once each: that items can be downloaded, and that scenes can be liked.</summary>
/// <param name="pointer">A hand that taps on a card; null if the page doesn't have one.</param>
internal sealed class GalleryHints(OnlineGalleryGenerator page, GalleryCards cards, SceneObject? pointer)
{
    private const string HAS_SHOWN_ONLINE_TUTORIAL = "has_shown_online_tutorial";
    private const float PointerDelay = 0.5f;

    private Routine? pointerRoutine;
    private bool shouldShowLikeTutotial;
    private bool likeTutorialInitalized;

    private bool IsPointerVisible => pointerRoutine is { IsDone: false } || pointer.Alive() is { IsActive: true };

    /// <summary>Shows how to like a scene as soon as one can be liked, unless the player knows it already.</summary>
    public void RequestLikeTutorial() =>
        shouldShowLikeTutotial = !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.LikeOnlineGalleryScene);

    /// <summary>Shows the next hint, if one is due. Only one is shown at a time.</summary>
    public void ShowNext()
    {
        if (cards.ShownCount == 0) return;
        if (pointer.Alive() is not null && !Settings.GetFlag(HAS_SHOWN_ONLINE_TUTORIAL)) pointerRoutine = page.StartRoutine(ShowPointer());
        else if (shouldShowLikeTutotial && !likeTutorialInitalized && !IsPointerVisible) StartLikeTutorial();
    }

    /// <summary>Hides the hints because the player opens something. The one about likes is shown again another time.</summary>
    public void Hide()
    {
        HidePointer();
        if (!likeTutorialInitalized || !shouldShowLikeTutotial) return;
        likeTutorialInitalized = false;
        shouldShowLikeTutotial = false;
        UnsubscribeFromLikeTutorial();
        page.Services?.stopLikeTutorial.Raise();
    }

    public void HidePointer()
    {
        pointerRoutine?.Stop();
        pointer.Show(false);
    }

    public void UnsubscribeFromLikeTutorial() => TutorialHandler.OnTutorialEndedEvent -= FinishLikeTutorial;

    private IEnumerator<Wait> ShowPointer()
    {
        Settings.SetFlag(HAS_SHOWN_ONLINE_TUTORIAL, true);
        yield return Wait.Seconds(PointerDelay);
        if (cards.FindFirstToDownload() is not { } card) yield break;
        pointer!.SetParent(card.Object, keepWorldTransform: false);
        pointer.Active = true;
    }

    /// <summary>Moves a card that can be liked to the front, and starts the tutorial.</summary>
    private void StartLikeTutorial()
    {
        if (cards.FindLikeable() is not { } card || page.Services?.startLikeTutorial is not { } startTutorial) return;
        likeTutorialInitalized = true;
        card.Object.SiblingIndex = 0;
        TutorialHandler.OnTutorialEndedEvent += FinishLikeTutorial;
        startTutorial();
    }

    private void FinishLikeTutorial(TutorialManager.Tutorials tutorial, CustomEventType customEventType)
    {
        if (tutorial != TutorialManager.Tutorials.LikeOnlineGalleryScene) return;
        UnsubscribeFromLikeTutorial();
        shouldShowLikeTutotial = false;
        TutorialSerializer.SaveTutorialCompleted(tutorial);
    }
}
