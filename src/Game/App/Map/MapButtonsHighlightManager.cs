/*
 * Waits until the list of remote scenes is loaded, then lights notification dots for unseen cities
 * and festivals. Initialize starts this, either at once or through OnLoadedEvent, and
 * AddHighlights does the work a single time. Each lit entry gets a click handler that puts its dot
 * out and removes itself.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Guided;
using Game.UserScenes;

namespace Game.App.Map;

/// <summary>Puts a dot on the ways to the cities and the festivals when something new waits there.</summary>
public sealed class MapButtonsHighlightManager : Component
{
    [Setup] private SceneObject mainButton = null!;
    [Setup] private SceneObject airportPinButton = null!;
    [Setup] private SceneObject festivalButton = null!;

    private bool hasInitialized;

    /// <summary>
    /// The event is static, so a subscription left behind would keep this component referenced and
    /// call it after its scene is gone.
    /// </summary>
    protected override void OnDestroyed() => RemoteScenesInitializer.OnLoadedEvent -= AddHighlights;

    [Operation]
    public void Initialize()
    {
        if (hasInitialized) return;
        // Removing first keeps a single subscription when Initialize is called again before the
        // list has loaded.
        RemoteScenesInitializer.OnLoadedEvent -= AddHighlights;
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Initialized) AddHighlights();
        else RemoteScenesInitializer.OnLoadedEvent += AddHighlights;
    }

    [Operation]
    public void DisableHighlightOnMainButtons() => SetDot(mainButton, false);

    private void AddHighlights()
    {
        RemoteScenesInitializer.OnLoadedEvent -= AddHighlights;
        // Set before the list is checked, so even a missing list counts as done and later calls of
        // Initialize return at once.
        hasInitialized = true;
        if (RemoteScenesInitializer.remoteScenesData is not { } places) return;
        if (HasSomethingUnseen(places, places.AvailableCityScenes)) ShowHighlightOnAirportPinButton();
        if (HasSomethingUnseen(places, places.AvailableFestivalScenes)) ShowHighlightOnFestivalsButton();
    }

    /// <summary>Only the first new place counts: whoever has noticed that one has looked.</summary>
    private static bool HasSomethingUnseen(RemoteScenesList places, IEnumerable<RemoteSceneData> scenes) =>
        scenes.FirstOrDefault(places.IsNewOrUpdatedScene) is { } scene && !places.HasShownHighlightForNewOrUpdatedScene(scene);

    private void ShowHighlightOnAirportPinButton()
    {
        SetDots(airportPinButton, true);
        if (airportPinButton.Get<Button>() is { } button) button.OnClick += HideHighlightOnAirportPinButton;
    }

    private void HideHighlightOnAirportPinButton()
    {
        SetDots(airportPinButton, false);
        if (airportPinButton.Get<Button>() is { } button) button.OnClick -= HideHighlightOnAirportPinButton;
    }

    private void ShowHighlightOnFestivalsButton()
    {
        SetDots(festivalButton, true);
        // The festival button is searched for below its object, while the airport's sits on the
        // object itself. The matching Hide method has to use the same search, or the handler would
        // stay attached.
        if (festivalButton.FindBelow<Button>() is { } button) button.OnClick += HideHighlightOnFestivalsButton;
    }

    private void HideHighlightOnFestivalsButton()
    {
        SetDots(festivalButton, false);
        if (festivalButton.FindBelow<Button>() is { } button) button.OnClick -= HideHighlightOnFestivalsButton;
    }

    private void SetDots(SceneObject entry, bool on)
    {
        // The main button gets the same value as the entry, so news in either place lights it too.
        SetDot(mainButton, on);
        SetDot(entry, on);
    }

    private static void SetDot(SceneObject button, bool on) => button.Get<TutorialHighLighter>()?.SetNotificationDotActive(on);
}
