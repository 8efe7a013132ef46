using Engine.Content;
using Engine.Objects;
using Game.App.Screens;
using Game.UserScenes;

namespace Game.Map.GrownUps;

/// <summary>Replaces an area of the menu by a newer version from the content network.</summary>
internal static class RemoteArea
{
    /// <summary>Downloads the newer version and replaces the area once it is closed. If anything fails, the area stays.</summary>
    /// <param name="catalogue">The name of the catalogue on the content network that contains the newer version.</param>
    /// <param name="parent">The parent for the newer version.</param>
    /// <param name="ageVerifier">The area's age check. The area isn't replaced while that is open.</param>
    public static IEnumerator<Wait> Replace(
        Trellum.UI.Overlay current, string catalogue, AssetReference<SceneObject> template, SceneObject parent, AgeVerifier? ageVerifier)
    {
        var catalogueLoad = AddressableDownloader.Network.LoadCatalogue($"{AddressablesRuntimeData.RemoteURL}/{catalogue}.json");
        yield return catalogueLoad;
        if (catalogueLoad.HasFailed || !template.IsValid) yield break;
        var load = template.Load();
        yield return load;
        if (load.Result is not { } newVersion) yield break;
        yield return Wait.While(() => IsOpen(current) || IsOpen(ageVerifier.Alive()?.Get<Trellum.UI.Overlay>()));
        if (current.IsDestroyed) yield break;
        current.Object.Destroy();
        newVersion.Copy(parent).SiblingIndex = 0;
    }

    private static bool IsOpen(Trellum.UI.Overlay? overlay) => overlay.Alive() is { IsOverlayActive: true };
}
