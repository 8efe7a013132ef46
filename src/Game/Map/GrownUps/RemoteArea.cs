using Engine.Content;
using Engine.Objects;
using Game.App.Screens;
using Game.UserScenes;

namespace Game.Map.GrownUps;

/// <summary>Puts a newer version of an area of the menu in the place of the one that the game came with, if the content network has one.</summary>
internal static class RemoteArea
{
    /// <summary>Whatever fails on the way leaves the shipped area in its place.</summary>
    /// <param name="catalogue">The file on the content network that lists the newer version.</param>
    /// <param name="parent">Where the newer version goes.</param>
    /// <param name="gate">Belongs to the area: as long as somebody stands before it, the area is still needed.</param>
    public static IEnumerator<Wait> Replace(Trellum.UI.Overlay shipped, string catalogue, AssetReference<SceneObject> template, SceneObject parent, AgeVerifier? gate)
    {
        var list = AddressableDownloader.Network.LoadCatalogue($"{AddressablesRuntimeData.RemoteURL}/{catalogue}.json");
        yield return list;
        if (list.HasFailed || !template.IsValid) yield break;
        var load = template.Load();
        yield return load;
        if (load.Result is not { } newer) yield break;
        yield return Wait.While(() => IsOpen(shipped) || IsOpen(gate.Alive()?.Get<Trellum.UI.Overlay>()));
        if (shipped.IsGone) yield break;
        shipped.Object.Destroy();
        newer.Copy(parent).SiblingIndex = 0;
    }

    private static bool IsOpen(Trellum.UI.Overlay? overlay) => overlay.Alive() is { IsOverlayActive: true };
}
