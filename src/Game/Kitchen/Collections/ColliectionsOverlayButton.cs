using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>Opens the book.</summary>
public sealed class ColliectionsOverlayButton : Component
{
    [Setup] private InteractionList onOverlayOpen = new();
    [Setup] private InteractionList onOverlayDismissed = new();

    private CollectionsListOverlay? book;

    protected override void OnCreated() => Get<Button>()!.OnClick += OpenCollectionsList;

    protected override void OnStarted()
    {
        book = CollectionsListOverlay.Instance;
        book?.OnDismissedEvent += onOverlayDismissed.InvokeAll;
    }

    protected override void OnDestroyed()
    {
        Get<Button>()!.OnClick -= OpenCollectionsList;
        book?.OnDismissedEvent -= onOverlayDismissed.InvokeAll;
    }

    /// <summary>The book itself keeps the world out of reach as long as it is open.</summary>
    public void OpenCollectionsList()
    {
        CollectionsListOverlay.Instance?.Show();
        onOverlayOpen.InvokeAll();
    }
}
