/*
 * Starts the replacement of the other-games area with one of two downloaded variants.
 * SetMoreGamesContext only stores the variant; Download reads it once and hands the matching
 * template to the routine in RemoteArea, so the variant has to be set first.
 */
using Engine.Content;
using Engine.Objects;

namespace Game.Map.GrownUps;

/// <summary>Replaces the area with other games by the newest version from the content network. There are two variants of it.</summary>
[NotForPacks]
public sealed class MoreGamesRemoteInitializer : Component
{
    private const string MORE_GAMES_REMOTE_KEY = "moregames";

    [Setup] private SceneObject moreGamesParent = null!;
    [Setup] private Trellum.UI.Overlay moreGamesOverlay = null!;
    [Setup] private AssetReference<SceneObject> moreGamesDataRef;
    [Setup] private AssetReference<SceneObject> moreGamesTalewickDataRef;

    /// <summary>
    /// Holds the enum's zero value until SetMoreGamesContext is called.
    /// </summary>
    private MoreGamesABTest.MoreGamesShowType context;

    [Operation]
    public void SetMoreGamesContext(MoreGamesABTest.MoreGamesShowType type) => context = type;

    [Operation]
    public void Download()
    {
        if (moreGamesOverlay.IsDestroyed) return;
        // Without a helper above the overlay this is null, and the replacement then waits only for
        // the overlay itself to close.
        var ageVerifier = moreGamesOverlay.FindAbove<MoreGamesHelper>()?.GetAgeVerifier;
        var template = context == MoreGamesABTest.MoreGamesShowType.Talewick ? moreGamesTalewickDataRef : moreGamesDataRef;
        StartRoutine(RemoteArea.Replace(moreGamesOverlay, MORE_GAMES_REMOTE_KEY, template, moreGamesParent, ageVerifier));
    }
}
