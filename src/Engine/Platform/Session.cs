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
        if ((options.Scene ?? game.FirstScene) is { Length: > 0 } first && !Scenes.IsChanging) Scenes.Load(first);
    }
}
