using Engine.Objects;

namespace Game.Gallery;

/// <summary>Takes cards away that nobody sees, one a frame: hundreds at once would hold up the page that is just opening.</summary>
public sealed class SceneGalleryButtonsManager : Component
{
    private readonly Queue<ObjectGalleryButton> buttonsToDestroy = [];
    private Routine? destroyButtonsCoroutine;

    protected override void OnDestroyed()
    {
        while (buttonsToDestroy.TryDequeue(out var card)) card.Alive()?.Object.Destroy();
    }

    /// <param name="cards">Loses the cards from the start index on. They are hidden at once.</param>
    public void DestroyButtons(OrderedDictionary<string, ObjectGalleryButton> cards, int startIndex)
    {
        if (!Object.IsActive) return; // all of the gallery is being closed
        while (cards.Count > startIndex)
        {
            var card = cards.GetAt(cards.Count - 1).Value;
            cards.RemoveAt(cards.Count - 1);
            card.Object.Active = false;
            buttonsToDestroy.Enqueue(card);
        }
        if (destroyButtonsCoroutine is not { IsDone: false }) destroyButtonsCoroutine = StartRoutine(DestroyQueued());
    }

    private IEnumerator<Wait> DestroyQueued()
    {
        while (buttonsToDestroy.TryDequeue(out var card))
        {
            card.Alive()?.Object.Destroy();
            yield return Wait.Frame;
        }
    }
}
