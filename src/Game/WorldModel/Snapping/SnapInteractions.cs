/*
 * Runs a list of interactions each time the dispatcher on the same object reports a snap. Without
 * a dispatcher it does nothing.
 */
using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Runs interactions when the <see cref="SnapEventDispatcher"/> beside it reports that something was snapped.</summary>
public sealed class SnapInteractions : Component
{
    [Setup] private InteractionList OnSnapInteractions = new();
    [Setup] private List<SnapChannelInteractionList> onSnapInteractionsOverride = [];

    private SnapEventDispatcher? snapEventDispatcher;

    protected override void OnCreated()
    {
        snapEventDispatcher = Get<SnapEventDispatcher>();
        snapEventDispatcher?.OnTargetReachedEvent += RunInteractions;
    }

    protected override void OnDestroyed() => snapEventDispatcher?.OnTargetReachedEvent -= RunInteractions;

    /// <summary>
    /// The point's channel selects the list: an override for that channel replaces the usual
    /// interactions and isn't added to them.
    /// </summary>
    private void RunInteractions(SnapPoint point) =>
        SnapChannelInteractionList.Invoke(onSnapInteractionsOverride, OnSnapInteractions, point);
}
