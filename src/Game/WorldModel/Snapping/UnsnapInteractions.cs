using Engine.Objects;

namespace Game.WorldModel.Snapping;

/// <summary>Runs interactions when the <see cref="SnapEventDispatcher"/> beside it reports that something was unsnapped.</summary>
public sealed class UnsnapInteractions : Component
{
    [Setup] private InteractionList OnUnsnapInteractions = new();
    [Setup] private List<SnapChannelInteractionList> onUnsnapInteractionsOverride = [];

    private SnapEventDispatcher? snapEventDispatcher;

    protected override void OnCreated()
    {
        snapEventDispatcher = Get<SnapEventDispatcher>();
        snapEventDispatcher?.OnTargetUnsnappedEvent += RunInteractions;
    }

    protected override void OnDestroyed() => snapEventDispatcher?.OnTargetUnsnappedEvent -= RunInteractions;

    private void RunInteractions(SnapPoint point) =>
        SnapChannelInteractionList.Invoke(onUnsnapInteractionsOverride, OnUnsnapInteractions, point);
}
