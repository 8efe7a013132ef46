using Engine.Objects;
using Engine.Storage;
using Game.App.Storing;
using Game.Guided;

namespace Game.Gallery;

/// <summary>What a hand shows once: that things can be fetched, and that a scene can get a heart.</summary>
public sealed partial class OnlineGalleryGenerator
{
    private const string HAS_SHOWN_ONLINE_TUTORIAL = "has_shown_online_tutorial";
    private const float MomentToLookAround = 0.5f;

    [Setup] private SceneObject? onlineGalleryTutorial;

    private bool hasTaughtHeart;

    private void ShowHints()
    {
        if (!ShownCards.Any()) return;
        if (onlineGalleryTutorial.Alive() is not null && !Settings.GetFlag(HAS_SHOWN_ONLINE_TUTORIAL)) StartRoutine(ShowPointer());
        else if (isForScene && !hasTaughtHeart && !TutorialSerializer.HasFinishedTutorial(TutorialManager.Tutorials.LikeOnlineGalleryScene)) TeachFirstHeart();
    }

    private IEnumerator<Wait> ShowPointer()
    {
        Settings.SetFlag(HAS_SHOWN_ONLINE_TUTORIAL, true);
        yield return Wait.Seconds(MomentToLookAround);
        if (ShownCards.FirstOrDefault() is not { } first) yield break;
        onlineGalleryTutorial!.SetParent(first.Object, keepPlace: false);
        onlineGalleryTutorial.Active = true;
    }

    private void HidePointer() => onlineGalleryTutorial.Alive()?.Active = false;

    /// <summary>The card that waits for it comes first, where the hand finds it.</summary>
    private void TeachFirstHeart()
    {
        if (cards.Values.FirstOrDefault(static card => card.Get<SceneHeart>() is { WaitsForHeart: true }) is not { } card || Helpers?.TeachFirstHeart is not { } teach) return;
        hasTaughtHeart = true;
        card.Object.SiblingIndex = 0;
        teach();
    }
}
