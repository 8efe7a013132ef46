using Engine.Objects;
using Engine.Storage;
using Game.App;
using Game.App.Storing;
using Game.Guided;

namespace Game.Gallery;

// What a hand shows once: that things can be fetched, and that a scene can get a heart.
public sealed partial class OnlineGalleryGenerator
{
    private const string HAS_SHOWN_ONLINE_TUTORIAL = "has_shown_online_tutorial";
    private const float MomentToLookAround = 0.5f;

    [Setup] private SceneObject? onlineGalleryTutorial;

    private Routine? pointing;
    private bool shouldShowLikeTutotial;
    private bool likeTutorialInitalized;

    /// <summary>Teaches the first heart as soon as there is a scene that can get one.</summary>
    [Operation]
    public void ShowLikeTutorialOnce() => shouldShowLikeTutotial = !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.LikeOnlineGalleryScene);

    /// <summary>One hand at a time.</summary>
    private bool IsPointing => pointing is { IsDone: false } || onlineGalleryTutorial.Alive() is { IsActive: true };

    /// <summary>The player opens something, and no hand shall point through it. A heart that wasn't given is taught another time.</summary>
    internal void HideHints()
    {
        HidePointer();
        if (!likeTutorialInitalized || !shouldShowLikeTutotial) return;
        (likeTutorialInitalized, shouldShowLikeTutotial) = (false, false);
        ForgetLikeTutorial();
        Helpers?.stopTeaching.Raise();
    }

    private void HidePointer()
    {
        StopRoutine(pointing);
        onlineGalleryTutorial.Show(false);
    }

    private void ShowHints()
    {
        if (!ShownCards.Any()) return;
        if (onlineGalleryTutorial.Alive() is not null && !Settings.GetFlag(HAS_SHOWN_ONLINE_TUTORIAL)) pointing = StartRoutine(ShowPointer());
        else if (shouldShowLikeTutotial && !likeTutorialInitalized && !IsPointing) StartLikeTutorial();
    }

    private IEnumerator<Wait> ShowPointer()
    {
        Settings.SetFlag(HAS_SHOWN_ONLINE_TUTORIAL, true);
        yield return Wait.Seconds(MomentToLookAround);
        var cards = gridLayoutGroup.Object.AllBelow<ObjectGalleryButton>().FindAll(IsOfChosenKind); // as the player sees them
        if ((cards.Find(card => !card.IsDownloded(isForScene)) ?? cards.FirstOrDefault()) is not { } first) yield break;
        onlineGalleryTutorial!.SetParent(first.Object, keepPlace: false);
        onlineGalleryTutorial.Active = true;
    }

    /// <summary>The card that waits for it comes first, where the hand finds it.</summary>
    private void StartLikeTutorial()
    {
        if ((uploadedGalleryButtons.Find(static card => card.WaitsForHeart) ?? CurrentGalleryButtonsMap.Values.FirstOrDefault(static card => card.WaitsForHeart)) is not { } card) return;
        if (Helpers?.teachFirstHeart is not { } teach) return;
        likeTutorialInitalized = true;
        card.Object.SiblingIndex = 0;
        TutorialHandler.OnTutorialEndedEvent += FinishLikeTutorial;
        teach();
    }

    private void FinishLikeTutorial(TutorialManager.Tutorials tutorial, CustomEventType customEventType)
    {
        if (tutorial != TutorialManager.Tutorials.LikeOnlineGalleryScene) return;
        ForgetLikeTutorial();
        shouldShowLikeTutotial = false;
        TutorialSerializer.SaveTutorialCompleted(tutorial);
    }

    private void ForgetLikeTutorial() => TutorialHandler.OnTutorialEndedEvent -= FinishLikeTutorial;
}
