using Engine.Objects;

namespace Game.Map;

/// <summary>Does one thing or another, depending on where the player comes from; once a journey.</summary>
public sealed class PreviousSceneContextCheck : Component
{
    [Setup] private InteractionList ifMapContext = new();
    [Setup] private InteractionList ifDiySceneContext = new();
    [Setup] private InteractionList ifLearnContext = new();
    [Setup] private InteractionList ifOnlineContext = new();

    protected override void OnStarted()
    {
        var context = PreviousSceneContext.Type;
        PreviousSceneContext.Type = PreviousSceneType.PreviousSceneTypes.None;
        PreviousSceneContext.Forget();
        CallsFor(context)?.InvokeAll();
    }

    private InteractionList? CallsFor(PreviousSceneType.PreviousSceneTypes context) => context switch
    {
        PreviousSceneType.PreviousSceneTypes.Map => ifMapContext,
        PreviousSceneType.PreviousSceneTypes.DiyScene => ifDiySceneContext,
        PreviousSceneType.PreviousSceneTypes.Learn => ifLearnContext,
        PreviousSceneType.PreviousSceneTypes.Online => ifOnlineContext,
        _ => null,
    };
}
