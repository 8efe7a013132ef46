/*
 * When the scene starts, it reads the kind of place left in the static PreviousSceneContext,
 * clears both that value and the gallery flag, and invokes the interaction list that matches, or
 * none for None.
 */
using Engine.Objects;

namespace Game.Map;

/// <summary>Runs interactions depending on the kind of place from which the player has come. Resets that information.</summary>
public sealed class PreviousSceneContextCheck : Component
{
    [Setup] private InteractionList ifMapContext = new();
    [Setup] private InteractionList ifDiySceneContext = new();
    [Setup] private InteractionList ifLearnContext = new();
    [Setup] private InteractionList ifOnlineContext = new();

    protected override void OnStarted()
    {
        // Copied before the reset below. The interactions run last, so they already read None from
        // PreviousSceneContext, unless one of them sets it again.
        var context = PreviousSceneContext.Type;
        PreviousSceneContext.Type = PreviousSceneType.PreviousSceneTypes.None;
        PreviousSceneContext.ClearGalleryFlag();
        GetInteractions(context)?.InvokeAll();
    }

    private InteractionList? GetInteractions(PreviousSceneType.PreviousSceneTypes context) => context switch
    {
        PreviousSceneType.PreviousSceneTypes.Map => ifMapContext,
        PreviousSceneType.PreviousSceneTypes.DiyScene => ifDiySceneContext,
        PreviousSceneType.PreviousSceneTypes.Learn => ifLearnContext,
        PreviousSceneType.PreviousSceneTypes.Online => ifOnlineContext,
        _ => null,
    };
}
