using Engine.Interface;
using Engine.Objects;

namespace Game.Kitchen.Collections;

/// <summary>A button that opens the collection book.</summary>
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

    /// <summary>Opens the collection book, which itself blocks input for the place below it.</summary>
    public void OpenCollectionsList()
    {
        CollectionsListOverlay.Instance?.Show();
        onOverlayOpen.InvokeAll();
    }
}
