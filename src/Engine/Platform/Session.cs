using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>Starts a game, with or without a window.</summary>
internal static class Session
{
    public static void Begin(IGame game, GameOptions options, Action useDevices)
    {
        Host.Title = game.Title;
        Screen.Size = options.Size ?? GameOptions.DefaultSize;
        DataFolder.Open(options.DataFolder ?? DataFolder.GetDefaultPath(game.Title));
        Assets.Open(options.ContentFolders);
        Assets.OpenPacks(Packs.Folder);
        Scenes.Source = new SceneSource();
        useDevices();
        game.Start(options.Link);
        if (!Scenes.IsChanging) LoadScene(options.Scene ?? game.FirstScene, game.FirstScene);
    }

    /// <summary>Loads a scene, or the game's first one if that fails, for example because the scene no longer exists.</summary>
    private static void LoadScene(string name, string fallback)
    {
        if (name.Length == 0) return;
        Scenes.Load(name).Completed += load =>
        {
            if (load.HasFailed && name != fallback) LoadScene(fallback, fallback);
        };
    }
}
