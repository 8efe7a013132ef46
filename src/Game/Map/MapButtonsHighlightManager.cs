/*
 * Waits for the downloaded scene list, then decides once which entry buttons appear and which get
 * a dot. Initialize runs AddHighlights at once if the list is ready and otherwise subscribes it to
 * the loaded event. A press on a marked entry removes its dot together with the one on the main
 * button.
 */
using Engine.Interface;
using Engine.Objects;
using Game.Guided;
using Game.UserScenes;

namespace Game.Map;

/// <summary>Shows the buttons for cities and festivals if there are any, with a dot if the player hasn't seen a new one yet.</summary>
public sealed class MapButtonsHighlightManager : Component
{
    [Setup] private SceneObject? mainButton;
    [Setup] private SceneObject? airportPinButton;
    [Setup] private SceneObject? festivalButton;

    /// <summary>
    /// Set only after a list was processed, so Initialize can be called again after a failed
    /// download but can't add the click handlers twice.
    /// </summary>
    private bool hasInitialized;

    protected override void OnDestroyed() => RemoteScenesInitializer.OnLoadedEvent -= AddHighlights;

    [Operation]
    public void Initialize()
    {
        if (hasInitialized) return;
        // Removed before it may be added again, so that repeated calls while waiting leave a
        // single subscription.
        RemoteScenesInitializer.OnLoadedEvent -= AddHighlights;
        if (RemoteScenesInitializer.state == RemoteScenesInitializer.State.Initialized) AddHighlights();
        else RemoteScenesInitializer.OnLoadedEvent += AddHighlights;
    }

    [Operation]
    public void DisableHighlightOnMainButtons() => mainButton.ShowDot(false);

    private void AddHighlights()
    {
        // If there is no network, the next download may succeed.
        if (RemoteScenesInitializer.state != RemoteScenesInitializer.State.Initialized
            || RemoteScenesInitializer.remoteScenesData is not { } places)
            return;
        // Reached only with a usable list. After a failure the subscription stays and the next
        // loaded event tries again.
        RemoteScenesInitializer.OnLoadedEvent -= AddHighlights;
        hasInitialized = true;
        // Announced cities count too: a single city that is coming soon is enough to show the
        // button, and four empty lists hide it.
        airportPinButton?.Active = HasAny(
            places.FreeCityScenes, places.AvailableCityScenes, places.ComingSoonCityScenes, places.ComingNextCityScenes);
        festivalButton?.Active = HasAny(
            places.FreeFestivalScenes, places.AvailableFestivalScenes, places.ComingSoonFestivalScenes, places.ComingNextFestivalScenes);
        // Only the available lists are searched for dots, so free or announced scenes don't cause
        // one here.
        if (HasUnnoticedScene(places, places.AvailableCityScenes)) ShowHighlightOnAirportPinButton();
        if (HasUnnoticedScene(places, places.AvailableFestivalScenes)) ShowHighlightOnFestivalsButton();
    }

    private static bool HasAny(params ReadOnlySpan<IReadOnlyList<RemoteSceneData>> scenes)
    {
        foreach (var list in scenes)
            if (list.Count > 0) return true;
        return false;
    }

    /// <summary>Whether the first new or updated scene hasn't been noticed yet. The others don't count.</summary>
    private static bool HasUnnoticedScene(RemoteScenesList places, IEnumerable<RemoteSceneData> scenes) =>
        scenes.FirstOrDefault(places.IsNewOrUpdatedScene) is { } scene && !places.HasShownHighlightForNewOrUpdatedScene(scene);

    private void ShowHighlightOnAirportPinButton()
    {
        SetDots(airportPinButton, true);
        if (airportPinButton?.Get<Button>() is { } button) button.OnClick += HideHighlightOnAirportPinButton;
    }

    private void HideHighlightOnAirportPinButton()
    {
        SetDots(airportPinButton, false);
        if (airportPinButton?.Get<Button>() is { } button) button.OnClick -= HideHighlightOnAirportPinButton;
    }

    private void ShowHighlightOnFestivalsButton()
    {
        SetDots(festivalButton, true);
        // The festival button is searched for below its object, while the airport's is taken from
        // the object itself. Adding and removing the handler must use the same search.
        if (festivalButton?.FindBelow<Button>() is { } button) button.OnClick += HideHighlightOnFestivalsButton;
    }

    private void HideHighlightOnFestivalsButton()
    {
        SetDots(festivalButton, false);
        if (festivalButton?.FindBelow<Button>() is { } button) button.OnClick -= HideHighlightOnFestivalsButton;
    }

    private void SetDots(SceneObject? entry, bool areShown)
    {
        // Both entries share the main button's dot, so each call here sets it as well.
        mainButton.ShowDot(areShown);
        entry.ShowDot(areShown);
    }
}
