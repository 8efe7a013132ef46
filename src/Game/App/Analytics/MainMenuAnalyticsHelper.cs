using Engine;
using Engine.Interface;
using Engine.Objects;
using Engine.Storage;
using Game.App;

namespace Analytics;

/// <summary>Notes what a player does for the first time in the main menu. The game itself goes by it: whoever has pressed Play once gets the whole map.</summary>
public sealed class MainMenuAnalyticsHelper : Component
{
    [Setup] private Button playButton = null!;

    protected override void OnCreated() => playButton.OnClick += OnPlayPressed;

    protected override void OnDestroyed() => playButton.OnClick -= OnPlayPressed;

    [Operation]
    public void OnMainMenuLoaded() => NoteFirst("first_time_main_menu", StorageKeys.HAS_ENTERED_MAIN_MENU_BEFORE_STORAGE_KEY);

    public void OnPlayPressed() => NoteFirst("first_time_play_pressed", StorageKeys.HAS_PRESSED_PLAY_BEFORE_STORAGE_KEY);

    private static void NoteFirst(string happening, string flag)
    {
        if (Settings.GetFlag(flag)) return;
        Log.Info(happening);
        Settings.SetFlag(flag, true);
    }
}
