using System.Globalization;
using System.Numerics;
using Engine;
using Engine.Content;
using Engine.Objects;
using Game.App.Services;

namespace Game.App.Navigation;

/// <summary>
/// Handles links into the game. A link names a scene, optionally a camera position, and the save name if the player made the scene.
/// </summary>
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

    /// <summary>Whether a valid link was opened but not followed yet.</summary>
    public bool IsDeepLinkActive { get; private set; }

    protected override void OnCreated()
    {
        if (!this.TryKeepAcrossScenes(ref instance)) return;
        sceneNavigator = Get<SceneNavigator>();
        if (LaunchIntent.Link is { Length: > 0 } link) OnDeepLinkActivated(link);
        LaunchIntent.Link = null;
    }

    /// <param name="cameraPosition">A position as "x,y", or an empty text.</param>
    public static string CreateDeepLink(string sceneName, string cameraPosition) =>
        cameraPosition == "" ? $"{Address}?{sceneName}/" : $"{Address}?{sceneName}/{cameraPosition}/";

    /// <summary>Creates a link to a position in the open scene. Numbers are formatted independently of the system's language.</summary>
    public static string CreateDeepLink(string sceneName, Vector2 cameraPosition)
    {
        var link = CreateDeepLink(sceneName, string.Create(CultureInfo.InvariantCulture, $"{cameraPosition.X},{cameraPosition.Y}"));
        return new PlaceName(sceneName).HasManyOwnScenes ? $"{link}{Uri.EscapeDataString(OwnScene.SaveName)}/" : link;
    }

    public void OpenDeepLink(string link) => OnDeepLinkActivated(link);

    /// <summary>Follows a link that was opened during play. Goes to the main menu first, which then loads the linked scene.</summary>
    public void FollowDuringPlay(string link)
    {
        OnDeepLinkActivated(link);
        StartRoutine(GoToMenu());
    }

    public void OnDeepLinkActivated(string link)
    {
        DeeplinkURL = link.EndsWith('/') ? link : link + "/";
        Log.Info($"Clicked URL = {DeeplinkURL}");
        var parts = DeeplinkURL.Split('?') is [_, var query, ..] ? query.Split('/') : [""];
        SceneName = parts[0];
        cameraPosition = parts.Length > 1 ? ParsePosition(parts[1]) : default;
        ownScene = parts.Length > 2 ? Uri.UnescapeDataString(parts[2]) : "";
        IsDeepLinkActive = CanOpen(SceneName) && (!new PlaceName(SceneName).HasManyOwnScenes || OwnScene.Exists(ownScene));
    }

    /// <summary>Returns the camera position of the link, and resets it. Later calls return the default.</summary>
    public Vector3 GetCamerPosToSet()
    {
        var position = cameraPosition;
        cameraPosition = default;
        return position;
    }

    /// <summary>Forgets a link whose place isn't on this device. Otherwise the link would be followed after a later download.</summary>
    public void ForgetLink() => IsDeepLinkActive = false;

    public void LoadDeepLinkedScene()
    {
        Log.Info($"Scene Name = {SceneName}");
        IsDeepLinkActive = false;
        var place = new PlaceName(SceneName);
        if (place.HasManyOwnScenes) OwnScene.SaveName = ownScene;
        else SceneNameSetter.SetSaveName(place);
        sceneNavigator?.LoadScene(SceneName);
    }

    /// <summary>Whether links may open a scene. Links come from outside, so scenes for testing are excluded.</summary>
    private static bool CanOpen(string scene) =>
        scene is MainMenu or "Main" or "Main_Lite" || new PlaceName(scene) is { IsSaved: true } or { IsOwn: true } or { IsTheme: true };

    private IEnumerator<Wait> GoToMenu()
    {
        yield return Wait.Until(static () => !Scenes.IsChanging && !LoadingScreen.IsAnyShown);
        if (IsDeepLinkActive) sceneNavigator?.LoadScene(MainMenu);
    }

    private static Vector3 ParsePosition(string text) =>
        text.Split(',') is [var first, var second] && TryRead(first, out var x) && TryRead(second, out var y)
            ? new Vector3(x, y, CameraDepth)
            : default;

    private static bool TryRead(string text, out float number) =>
        float.TryParse(text, NumberStyles.Float, CultureInfo.InvariantCulture, out number) && float.IsFinite(number);
}
