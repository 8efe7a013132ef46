using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;

namespace Game.App.Navigation;

/// <summary>Understands links into the game: a scene, and perhaps a place in it. Of the scenes that players build, it says which.</summary>
[NotForPacks]
public sealed class ProcessDeepLinkManager : Component
{
    private const string Address = "brisklet://vessasworld";
    private const string MainMenu = "MainMenu";
    private const float CameraDepth = -10;

    private static ProcessDeepLinkManager? instance;

    private SceneNavigator? sceneNavigator;
    private Vector3 cameraPosition;
    private string ownScene = "";

    public static ProcessDeepLinkManager? Instance => instance.Alive();

    public string DeeplinkURL { get; private set; } = "[none]";

    public string SceneName { get; private set; } = "";

    /// <summary>A link has come and nobody has followed it yet.</summary>
    public bool IsDeepLinkActive { get; private set; }

    protected override void OnCreated()
    {
        if (!this.TryOutlastScenes(ref instance)) return;
        sceneNavigator = Get<SceneNavigator>();
        if (LaunchIntent.Link is { Length: > 0 } link) OnDeepLinkActivated(link);
        LaunchIntent.Link = null;
    }

    /// <param name="cameraPosition">"x,y", or nothing.</param>
    public static string CreateDeepLink(string sceneName, string cameraPosition) =>
        cameraPosition == "" ? $"{Address}?{sceneName}/" : $"{Address}?{sceneName}/{cameraPosition}/";

    /// <summary>The same with a place in the scene that is open; links are alike on every computer, whatever its way of writing numbers.</summary>
    public static string CreateDeepLink(string sceneName, Vector2 cameraPosition)
    {
        var link = CreateDeepLink(sceneName, string.Create(CultureInfo.InvariantCulture, $"{cameraPosition.X},{cameraPosition.Y}"));
        return new PlaceName(sceneName).IsForMany ? $"{link}{Uri.EscapeDataString(OwnScene.SaveName)}/" : link;
    }

    public void OpenDeepLink(string link) => OnDeepLinkActivated(link);

    /// <summary>Leaves the place that is open, or waits for the one that is about to open. The main menu knows how to get to the next.</summary>
    public void FollowDuringPlay(string link)
    {
        OnDeepLinkActivated(link);
        StartRoutine(GoToMenu());
    }

    public void OnDeepLinkActivated(string link)
    {
        DeeplinkURL = link.EndsWith('/') ? link : link + "/";
        Log.Info($"Clicked URL = {DeeplinkURL}");
        var pieces = DeeplinkURL.Split('?') is [_, var query, ..] ? query.Split('/') : [""];
        SceneName = pieces[0];
        cameraPosition = pieces.Length > 1 ? ReadPlace(pieces[1]) : default;
        ownScene = pieces.Length > 2 ? Uri.UnescapeDataString(pieces[2]) : "";
        IsDeepLinkActive = IsForPlayers(SceneName) && (!new PlaceName(SceneName).IsForMany || OwnScene.Exists(ownScene));
    }

    /// <summary>Where the link wants the camera; answered once.</summary>
    public Vector3 GetCamerPosToSet()
    {
        var place = cameraPosition;
        cameraPosition = default;
        return place;
    }

    public void LoadDeepLinkedScene()
    {
        Log.Info($"Scene Name = {SceneName}");
        IsDeepLinkActive = false;
        var place = new PlaceName(SceneName);
        if (place.IsForMany) OwnScene.SaveName = ownScene;
        else SceneNameSetter.Announce(place);
        sceneNavigator?.LoadScene(SceneName);
    }

    /// <summary>Links come from outside: they open menus and places, and nothing that is only there to try things out.</summary>
    private static bool IsForPlayers(string scene) => scene is MainMenu or "Main" or "Main_Lite" || new PlaceName(scene) is { IsSaved: true } or { IsOwn: true } or { IsTheme: true };

    private IEnumerator<Wait> GoToMenu()
    {
        yield return Wait.Until(static () => !Scenes.IsChanging && !LoadingScreen.IsAnyShown);
        if (IsDeepLinkActive) sceneNavigator?.LoadScene(MainMenu);
    }

    private static Vector3 ReadPlace(string text) =>
        text.Split(',') is [var x, var y] && TryRead(x, out var across) && TryRead(y, out var up) ? new Vector3(across, up, CameraDepth) : default;

    private static bool TryRead(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
