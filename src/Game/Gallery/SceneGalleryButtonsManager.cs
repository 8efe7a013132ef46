using Engine.Objects;

namespace Game.Gallery;

/// <summary>Destroys unneeded cards, one per frame: hundreds at once would delay the page that is opening.</summary>
public sealed class SceneGalleryButtonsManager : Component
{
    private readonly Queue<ObjectGalleryButton> buttonsToDestroy = [];
    private Routine? destroyButtonsCoroutine;

    protected override void OnDestroyed()
    {
        while (buttonsToDestroy.TryDequeue(out var card)) card.Alive()?.Object.Destroy();
    }

    /// <param name="cards">Loses all cards from the start index on. They are hidden at once.</param>
    public void DestroyButtons(OrderedDictionary<string, ObjectGalleryButton> cards, int startIndex)
    {
        if (!Object.IsActive) return; // the whole gallery is closing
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
