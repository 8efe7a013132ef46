/*
 * Invokes, when the component starts, the one of four call lists that matches the type held in
 * PreviousSceneContext, or nothing for a type such as None.
 */
using Engine.Objects;

namespace Game.App.Navigation;

/// <summary>Does one thing or another, depending on where the player comes from; once a journey.</summary>
public sealed class PreviousSceneContextCheck : Component
{
    [Setup] private CallList ifMapContext = [];
    [Setup] private CallList ifDiySceneContext = [];
    [Setup] private CallList ifLearnContext = [];
    [Setup] private CallList ifOnlineContext = [];

    protected override void OnStarted()
    {
        var context = PreviousSceneContext.Type;
        // The type is copied before this reset, so a check that starts later in the same scene
        // reads None and invokes nothing, unless the type has been set again.
        PreviousSceneContext.Type = PreviousSceneType.PreviousSceneTypes.None;
        PreviousSceneContext.Forget();
        CallsFor(context)?.Invoke();
    }

    private CallList? CallsFor(PreviousSceneType.PreviousSceneTypes context) => context switch
    {
        PreviousSceneType.PreviousSceneTypes.Map => ifMapContext,
        PreviousSceneType.PreviousSceneTypes.DiyScene => ifDiySceneContext,
        PreviousSceneType.PreviousSceneTypes.Learn => ifLearnContext,
        PreviousSceneType.PreviousSceneTypes.Online => ifOnlineContext,
        _ => null,
    };
}
