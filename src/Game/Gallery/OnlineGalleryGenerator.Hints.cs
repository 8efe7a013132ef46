using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Guided;

namespace Game.Gallery;

// Hints with a pointing hand, shown once each: that items can be downloaded, and that scenes can be liked.
public sealed partial class OnlineGalleryGenerator
{
    private const string HAS_SHOWN_ONLINE_TUTORIAL = "has_shown_online_tutorial";
    private const float HintDelay = 0.5f;

    [Setup] private SceneObject? onlineGalleryTutorial;

    private Routine? pointerRoutine;
    private bool shouldShowLikeTutotial;
    private bool likeTutorialInitalized;

    /// <summary>Shows how to like a scene as soon as one can be liked, unless the player knows it already.</summary>
    [Operation]
    public void ShowLikeTutorialOnce() =>
        shouldShowLikeTutotial = !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.LikeOnlineGalleryScene);

    /// <summary>Whether a hand is visible. Only one is shown at a time.</summary>
    private bool IsPointerVisible => pointerRoutine is { IsDone: false } || onlineGalleryTutorial.Alive() is { IsActive: true };

    /// <summary>Hides the hints because the player opens something. The one about likes is shown again another time.</summary>
    internal void HideHints()
    {
        HidePointer();
        if (!likeTutorialInitalized || !shouldShowLikeTutotial) return;
        likeTutorialInitalized = false;
        shouldShowLikeTutotial = false;
        UnsubscribeFromLikeTutorial();
        Helpers?.stopLikeTutorial.Raise();
    }

    private void HidePointer()
    {
        StopRoutine(pointerRoutine);
        onlineGalleryTutorial.Show(false);
    }

    private void ShowHints()
    {
        if (!ShownCards.Any()) return;
        if (onlineGalleryTutorial.Alive() is not null && !Settings.GetFlag(HAS_SHOWN_ONLINE_TUTORIAL))
            pointerRoutine = StartRoutine(ShowPointer());
        else if (shouldShowLikeTutotial && !likeTutorialInitalized && !IsPointerVisible) StartLikeTutorial();
    }

    private IEnumerator<Wait> ShowPointer()
    {
        Settings.SetFlag(HAS_SHOWN_ONLINE_TUTORIAL, true);
        yield return Wait.Seconds(HintDelay);
        // In the order in which the player sees them.
        var cards = gridLayoutGroup.Object.AllBelow<ObjectGalleryButton>().FindAll(IsOfChosenKind);
        if ((cards.Find(card => !card.IsDownloded(isForScene)) ?? cards.FirstOrDefault()) is not { } first) yield break;
        onlineGalleryTutorial!.SetParent(first.Object, keepWorldTransform: false);
        onlineGalleryTutorial.Active = true;
    }

    /// <summary>Moves a card that can be liked to the front, and starts the hint.</summary>
    private void StartLikeTutorial()
    {
        var candidates = uploadedGalleryButtons.Concat(CurrentGalleryButtonsMap.Values);
        if (candidates.FirstOrDefault(static card => card.CanBeLiked) is not { } card) return;
        if (Helpers?.startLikeTutorial is not { } startTutorial) return;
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

    private void UnsubscribeFromLikeTutorial() => TutorialHandler.OnTutorialEndedEvent -= FinishLikeTutorial;
}
