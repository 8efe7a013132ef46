using Engine.Content;
using Engine.Drawing;
using Engine.Objects;
using Engine.Storage;

namespace Engine.Platform;

/// <summary>What every start has in common, with a window or without.</summary>
internal static class Session
{
    public static void Begin(IGame game, GameOptions options, Action useDevices)
    {
        Host.Title = game.Title;
        Screen.Size = options.Size;
        DataFolder.Open(options.DataFolder ?? DataFolder.UsualPlace(game.Title));
        Assets.Open(options.ContentFolders);
        Scenes.Source = new SceneSource();
        useDevices();
        game.Start(options.Link);
        if (Scenes.IsChanging) return;
        if (options.Scene is { } wished) Scenes.Load(wished).Completed += load => { if (load.HasFailed) BeginUsually(game); };
        else BeginUsually(game);
    }

    private static void BeginUsually(IGame game)
    {
        if (game.FirstScene.Length > 0) Scenes.Load(game.FirstScene);
    }
}
