using Engine.Interface;
using Engine.Objects;
using Game.App.Storing;

namespace Analytics;

/// <summary>
/// Logs what a player does for the first time in the main menu and on the map.
/// The game reads the stored flags as well: the whole map is available once Play has been pressed.
/// </summary>
public sealed class MainMenuAnalyticsHelper : Component
{
    [Setup] private Button? playButton;
    [Setup] private Button? grandmaHouseMapButton;

    protected override void OnCreated()
    {
        playButton?.OnClick += OnPlayPressed;
        grandmaHouseMapButton?.OnClick += OnFirstTimeEnteringGrandmaHouse;
    }

    protected override void OnDestroyed()
    {
        playButton?.OnClick -= OnPlayPressed;
        grandmaHouseMapButton?.OnClick -= OnFirstTimeEnteringGrandmaHouse;
    }

    [Operation]
    public void OnMainMenuLoaded() =>
        FirstTimeEvents.LogOnce(AnalyticsKeys.FIRST_TIME_MAIN_MENU_EVENT, StorageKeys.HAS_ENTERED_MAIN_MENU_BEFORE_STORAGE_KEY);

    public void OnPlayPressed() =>
        FirstTimeEvents.LogOnce(AnalyticsKeys.FIRST_TIME_PLAY_PRESSED_EVENT, StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY);

    public void OnFirstTimeEnteringGrandmaHouse() =>
        FirstTimeEvents.LogOnce(AnalyticsKeys.GRANDMA_HOUSE_FIRST_TAP, StorageKeys.HAS_ENTERED_GRANDMAS_HOUSE_BEFORE_STORAGE_KEY);
}
